namespace Pawnhollow.Shelf;

/// <summary>
/// Something that happens over some frames: begun once, stepped until it is over, then ended. This one does nothing, and goes on until
/// somebody ends it.
/// </summary>
public class ActionBase
{
    private double stepped;
    private double fixedStepped;
    private bool isToEnd;

    public bool IsAborted { get; private set; }

    /// <summary>None for a member of a group.</summary>
    internal ActionManager? Manager { get; set; }

    /// <summary>That of whoever began it.</summary>
    protected Clock Clock { get; private set; } = null!;

    private protected bool HasBegun { get; private set; }

    private protected bool HasEnded { get; private set; }

    /// <summary>Begins, for the first time or once more.</summary>
    public void Start(Clock clock)
    {
        Clock = clock;
        (HasBegun, HasEnded) = (true, false);
        Begin();
    }

    /// <summary>Steps it, once in a frame at most. False says that it is over, and ended.</summary>
    public bool Update() => Update(ref stepped, Clock.Time, Step);

    /// <summary>The same for those that count in fixed steps.</summary>
    public bool FixedUpdate() => Update(ref fixedStepped, Clock.FixedTime, FixedStep);

    /// <summary>Lets the next step end it, whatever is left of it.</summary>
    public virtual void ToTheEnd() => isToEnd = true;

    /// <summary>Breaks it off. What it leaves behind is as it would be at its end.</summary>
    public virtual void Abort()
    {
        IsAborted = true;
        End();
        Manager?.Remove(this);
    }

    /// <summary>Ends it, if it has not ended yet.</summary>
    internal void End()
    {
        if (HasEnded) return;
        HasEnded = true;
        Finish();
    }

    /// <summary>Lets it be as before its beginning, since its group begins once more.</summary>
    internal virtual void Renew() => (HasBegun, HasEnded) = (false, false);

    /// <summary>A step as often as it is called. Whoever calls it ends the action when it says that it is over.</summary>
    internal bool StepNow() => !HasEnded && Step();

    protected virtual void Begin() => isToEnd = false;

    /// <summary>False when it is over.</summary>
    protected virtual bool Step() => true;

    /// <inheritdoc cref="Step"/>
    protected virtual bool FixedStep() => true;

    /// <summary>Leaves everything as it has to be afterwards. Called once each time that it is played.</summary>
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
