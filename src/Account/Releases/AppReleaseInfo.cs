using Pawnhollow.Core;

namespace Pawnhollow.Account;

/// <summary>A release of the game, as the service for releases tells of it.</summary>
[Stored("AppReleaseInfo")]
public sealed class AppReleaseInfo
{
    [Stored("bundle_id")] public string BundleId { get; init; } = "";

    [Stored("version")] public string Version { get; init; } = "";

    [Stored("released_at")] public string ReleasedAt { get; init; } = "";

    [Stored("operating_system")] public string OperatingSystem { get; init; } = "";
}
