using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Stored state of <see cref="AppUpdateNotifier"/>: the last release whose notice was opened.</summary>
[Stored("AppUpdateNotifierState")]
public sealed class AppUpdateNotifierState
{
    [Stored("latestSeen")] public string LatestSeen { get; set; } = "";
}
