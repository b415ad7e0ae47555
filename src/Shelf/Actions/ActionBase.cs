namespace Pawnhollow.Shelf;

/// <summary>
/// An action that takes several frames: started once, updated until it is finished, then ended. This base class does nothing and runs
/// until it is ended.
/// </summary>
public class ActionBase
{
    private double stepped;
    private double fixedStepped;
    private bool isToEnd;

    public bool IsAborted { get; private set; }

    /// <summary>Null for a member of a group.</summary>
    internal ActionManager? Manager { get; set; }

    /// <summary>The clock passed to <see cref="Start"/>.</summary>
    protected Clock Clock { get; private set; } = null!;

    private protected bool HasBegun { get; private set; }

    private protected bool HasEnded { get; private set; }

    /// <summary>Starts or restarts the action.</summary>
    public void Start(Clock clock)
    {
        Clock = clock;
        (HasBegun, HasEnded) = (true, false);
        Begin();
    }

    /// <summary>Updates the action at most once per frame. Returns false when it has ended.</summary>
    public bool Update() => Update(ref stepped, Clock.Time, Step);

    /// <summary>Like <see cref="Update()"/>, for actions that use fixed steps.</summary>
    public bool FixedUpdate() => Update(ref fixedStepped, Clock.FixedTime, FixedStep);

    /// <summary>Ends the action at its next update, whatever is left of it.</summary>
    public virtual void ToTheEnd() => isToEnd = true;

    /// <summary>Aborts the action and applies its final state.</summary>
    public virtual void Abort()
    {
        IsAborted = true;
        End();
        Manager?.Remove(this);
    }

    /// <summary>Ends the action if it has not ended yet.</summary>
    internal void End()
    {
        if (HasEnded) return;
        HasEnded = true;
        Finish();
    }

    /// <summary>Resets the action because its group restarts.</summary>
    internal virtual void Renew() => (HasBegun, HasEnded) = (false, false);

    /// <summary>Steps the action without the limit of one step per frame. The caller must end it when this returns false.</summary>
    internal bool StepNow() => !HasEnded && Step();

    protected virtual void Begin() => isToEnd = false;

    /// <summary>Returns false when the action is finished.</summary>
    protected virtual bool Step() => true;

    /// <inheritdoc cref="Step"/>
    protected virtual bool FixedStep() => true;

    /// <summary>Applies the final state. Called once per run.</summary>
    protected virtual void Finish()
    {
    }

    private bool Update(ref double last, double now, Func<bool> step)
    {
        if (HasEnded) return false;
        if (!isToEnd && now == last) return true;
        last = now;
        if (!isToEnd && step() && !HasEnded) return true;
        End();
        return false;
    }
}
