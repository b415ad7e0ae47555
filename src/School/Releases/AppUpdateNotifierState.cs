using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Which release was looked at last.</summary>
[Stored("AppUpdateNotifierState")]
public sealed class AppUpdateNotifierState
{
    [Stored("latestSeen")] public string LatestSeen { get; set; } = "";
}
