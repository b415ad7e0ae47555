namespace Pawnhollow.Shelf;

/// <summary>Actions that are played side by side. It is over with the longest.</summary>
public sealed class ActionParallel : ActionGroup
{
    private bool[] finished = [];

    /// <summary>Breaks off those that are not over yet.</summary>
    public override void Abort()
    {
        for (var i = 0; i < Count; i++)
        {
            if (!IsFinished(i)) Members[i].Abort();
        }
        base.Abort();
    }

    /// <summary>Breaks off all of them, also those that are over, and those in groups side by side below it.</summary>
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
