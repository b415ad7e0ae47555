namespace Pawnhollow.Shelf;

/// <summary>Plays actions one after the other.</summary>
/// <example><code>new ActionSeries { new ActionInterpolate(Ease.QuadIn, 1, 0, 0.35, Shrink), new ActionWait(0.2), piece.Leave }</code></example>
public sealed class ActionSeries : ActionGroup
{
    /// <summary>Number of members that are played this time, counted from the first.</summary>
    private int taking;

    /// <summary>Whether the series restarts after its last action.</summary>
    public bool IsLooping { get; set; }

    /// <summary>Index of the current action, or -1 if there is none.</summary>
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

    /// <summary>Skips the last action this time. It is back when the series is played again.</summary>
    public void RemoveLast()
    {
        if (taking > 0) taking--;
        if (CurrentAction >= taking) CurrentAction = -1;
    }

    /// <summary>Aborts all members, including those that have not started.</summary>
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

    /// <summary>With fixed steps the series plays only once and is then emptied.</summary>
    protected override bool FixedStep()
    {
        if (GoOn(member => member.FixedUpdate())) return true;
        RemoveAll();
        return false;
    }

    /// <summary>
    /// Steps the current action. When it ends, the next one takes its first step in the same frame. Returns false if none is left.
    /// </summary>
    private bool GoOn(Func<ActionBase, bool> step)
    {
        while (!IsAborted && CurrentAction >= 0 && CurrentAction < taking)
        {
            if (step(Members[CurrentAction])) return true;
            // The action's end handler may have aborted or emptied the series.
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
