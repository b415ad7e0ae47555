namespace Pawnhollow.School;

/// <summary>A pupil that is being imported to this device.</summary>
[Stored("AwaitedPupil")]
internal sealed class PendingPupil
{
    [Stored("id")] public string Id { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";

    /// <summary>Cancelled when the teacher no longer wants the pupil, which may be about to arrive.</summary>
    public CancellationTokenSource End { get; } = new();
}
