namespace Pawnhollow.School;

/// <summary>Stored state of <see cref="UpdateNotice"/>: the last release whose notice was opened on this device.</summary>
[Stored("AppUpdateNotifierState")]
public sealed class AppUpdateNotifierState
{
    [Stored("latestSeen")] public string LatestSeen { get; set; } = "";
}
