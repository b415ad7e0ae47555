namespace Pawnhollow.Shelf;

/// <summary>Actions that are played one after the other.</summary>
/// <example><code>new ActionSeries { new ActionInterpolate(Ease.QuadIn, 1, 0, 0.35, Shrink), new ActionWait(0.2), piece.Leave }</code></example>
public sealed class ActionSeries : ActionGroup
{
    /// <summary>How many take part this time, from the first.</summary>
    private int taking;

    /// <summary>Begins with the first one again when the last one is over.</summary>
    public bool IsLooping { get; set; }

    /// <summary>The place of the one that is being played; -1 when there is none.</summary>
    public int CurrentAction { get; private set; } = -1;

    public override void Add(ActionBase action)
    {
        base.Add(action);
        taking = Count;
    }

    public void RemoveAll()
    {
        Members.Clear();
        (taking, CurrentAction) = (0, -1);
    }

    /// <summary>Leaves out the last one this time. When the series is played once more, it is there again.</summary>
    public void RemoveLast()
    {
        if (taking > 0) taking--;
        if (CurrentAction >= taking) CurrentAction = -1;
    }

    /// <summary>Breaks off all of them, also those that have not begun yet.</summary>
    public override void Abort()
    {
        foreach (var member in Members.ToArray()) member.Abort();
        base.Abort();
    }

    protected override void Begin()
    {
        if (taking > 0) PlayAll();
    }

    protected override bool Step()
    {
        if (GoOn(member => member.Update())) return true;
        if (IsAborted || CurrentAction < 0) return false;
        if (IsLooping)
        {
            PlayAll();
            return true;
        }
        taking = Count;
        return false;
    }

    /// <summary>In fixed steps it is played only once, and is empty then.</summary>
    protected override bool FixedStep()
    {
        if (GoOn(member => member.FixedUpdate())) return true;
        RemoveAll();
        return false;
    }

    /// <summary>The next one has its first step in the frame in which the one before it ends. False when none is left.</summary>
    private bool GoOn(Func<ActionBase, bool> step)
    {
        while (!IsAborted && CurrentAction >= 0 && CurrentAction < taking)
        {
            if (step(Members[CurrentAction])) return true;
            // Its end may have broken off the series, or emptied it.
            if (!IsAborted && CurrentAction >= 0 && CurrentAction + 1 < taking) Play(CurrentAction + 1);
            else break;
        }
        return false;
    }

    private void PlayAll()
    {
        foreach (var member in Members) member.Renew();
        Play(0);
    }

    private void Play(int place)
    {
        CurrentAction = place;
        Members[place].Start(Clock);
    }
}
