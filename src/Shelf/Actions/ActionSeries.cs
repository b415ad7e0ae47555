namespace Pawnhollow.Shelf;

/// <summary>Plays actions one after the other.</summary>
/// <example><code>new ActionSeries { new ActionInterpolate(Ease.QuadIn, 1, 0, 0.35, Shrink), new ActionWait(0.2), piece.Leave }</code></example>
public sealed class ActionSeries : ActionGroup
{
    /// <summary>Number of members to play this time, counted from the first.</summary>
    private int playedCount;

    /// <summary>Whether the series restarts after its last action.</summary>
    public bool IsLooping { get; set; }

    /// <summary>Index of the current action, or -1 if there is none.</summary>
    public int CurrentAction { get; private set; } = -1;

    public override void Add(ActionBase action)
    {
        base.Add(action);
        playedCount = Count;
    }

    public void RemoveAll()
    {
        Members.Clear();
        (playedCount, CurrentAction) = (0, -1);
    }

    /// <summary>Skips the last action in this run. A looping series also skips it in all further rounds.</summary>
    public void RemoveLast()
    {
        if (playedCount > 0) playedCount--;
        if (CurrentAction >= playedCount) CurrentAction = -1;
    }

    /// <summary>Aborts all members, including those that have not started.</summary>
    public override void Abort()
    {
        foreach (var member in Members.ToArray()) member.Abort();
        base.Abort();
    }

    protected override void Begin()
    {
        if (playedCount > 0) PlayAll();
    }

    protected override bool Step()
    {
        if (StepCurrent(member => member.Update())) return true;
        if (IsAborted || CurrentAction < 0) return false;
        if (IsLooping)
        {
            PlayAll();
            return true;
        }
        playedCount = Count;
        return false;
    }

    /// <summary>Steps the series with the fixed-step clock. It then plays only once and is emptied at the end.</summary>
    protected override bool FixedStep()
    {
        if (StepCurrent(member => member.FixedUpdate())) return true;
        RemoveAll();
        return false;
    }

    /// <summary>
    /// Steps the current action; when it ends, the next one takes its first step in the same frame. Returns false if none is left.
    /// </summary>
    private bool StepCurrent(Func<ActionBase, bool> step)
    {
        while (!IsAborted && CurrentAction >= 0 && CurrentAction < playedCount)
        {
            if (step(Members[CurrentAction])) return true;
            // The action's end handler may have aborted or emptied the series.
            if (!IsAborted && CurrentAction >= 0 && CurrentAction + 1 < playedCount) Play(CurrentAction + 1);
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
