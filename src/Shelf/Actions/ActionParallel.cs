namespace Pawnhollow.Shelf;

/// <summary>Plays actions in parallel. Ends with the longest one.</summary>
public sealed class ActionParallel : ActionGroup
{
    private bool[] finished = [];

    /// <summary>Aborts the members that are not finished.</summary>
    public override void Abort()
    {
        for (var i = 0; i < Count; i++)
        {
            if (!IsFinished(i)) Members[i].Abort();
        }
        base.Abort();
    }

    /// <summary>Aborts all members, including finished ones and those in nested parallel groups.</summary>
    public void ForceAbort()
    {
        foreach (var member in Members.ToArray())
        {
            if (member is ActionParallel group) group.ForceAbort();
            else member.Abort();
        }
        base.Abort();
    }

    protected override void Begin()
    {
        finished = new bool[Count];
        for (var i = 0; i < finished.Length; i++) Members[i].Start(Clock);
    }

    protected override bool Step()
    {
        for (var i = 0; i < finished.Length && !IsAborted; i++)
        {
            if (finished[i] || Members[i].StepNow()) continue;
            finished[i] = true;
            Members[i].End();
        }
        return !IsAborted && finished.Contains(false);
    }

    private bool IsFinished(int place) => place < finished.Length && finished[place];
}
