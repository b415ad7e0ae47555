namespace Pawnhollow.School;

/// <summary>A teacher's request to import pupils, stored until all of them have arrived.</summary>
[Stored("AwaitedPupils")]
internal sealed class PendingImport
{
    /// <summary>Id of the teacher. The pupils can only be fetched while the teacher is signed in.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    /// <summary>Pupils that have not arrived yet.</summary>
    [Stored("pupils")] public List<PendingPupil> Pupils { get; set; } = [];

    /// <summary>The operation that the teacher waits for. Null after a restart of the game.</summary>
    public PendingOperation? PendingOperation { get; init; }

    /// <summary>Receives the number of pupils that have arrived.</summary>
    public Action<int>? Arrived { get; init; }

    /// <summary>Text keys of the errors, for the message to the teacher.</summary>
    public HashSet<string> Errors { get; } = [];
}
