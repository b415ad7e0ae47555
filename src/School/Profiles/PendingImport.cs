namespace Pawnhollow.School;

/// <summary>Pupils whom a teacher has asked for together, as long as they are not all here.</summary>
[Stored("AwaitedPupils")]
internal sealed class PendingImport
{
    /// <summary>The teacher. Only with his login they can be fetched.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    /// <summary>Those who are not here yet.</summary>
    [Stored("pupils")] public List<PendingPupil> Pupils { get; set; } = [];

    /// <summary>The work for which the teacher waits. There is none when the game has started anew since.</summary>
    public PendingOperation? PendingOperation { get; init; }

    /// <summary>Hears how many are here.</summary>
    public Action<int>? Arrived { get; init; }

    /// <summary>What stood in the way, by its keys.</summary>
    public HashSet<string> Troubles { get; } = [];
}
