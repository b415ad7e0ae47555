namespace Pawnhollow.School;

/// <summary>A pupil on its way to this computer.</summary>
[Stored("AwaitedPupil")]
internal sealed class PendingPupil
{
    [Stored("id")] public string Id { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";

    /// <summary>Cancelled when its teacher does not want it any more, though it may be about to arrive.</summary>
    public CancellationTokenSource End { get; } = new();
}
