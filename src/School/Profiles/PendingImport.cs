namespace Pawnhollow.School;

/// <summary>Pupils that a teacher has asked for together and that have not all arrived.</summary>
[Stored("AwaitedPupils")]
internal sealed class PendingImport
{
    /// <summary>Id of the teacher. The pupils can only be fetched while he is signed in.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    /// <summary>Pupils that have not arrived yet.</summary>
    [Stored("pupils")] public List<PendingPupil> Pupils { get; set; } = [];

    /// <summary>The operation that the teacher waits for. Null after a restart of the game.</summary>
    public PendingOperation? PendingOperation { get; init; }

    /// <summary>Receives the number of pupils that have arrived.</summary>
    public Action<int>? Arrived { get; init; }

    /// <summary>Text keys of the errors.</summary>
    public HashSet<string> Troubles { get; } = [];
}
