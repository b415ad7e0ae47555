/*
 * Carries one release from AppReleaseService or its stub to the caller; text that was not set is
 * empty, not null.
 */
namespace Pawnhollow.School;

/// <summary>A release of the game, as returned by the release service.</summary>
[Stored("AppReleaseInfo")]
public sealed class AppReleaseInfo
{
    [Stored("bundle_id")] public string BundleId { get; init; } = "";

    [Stored("version")] public string Version { get; init; } = "";

    [Stored("released_at")] public DateTimeOffset ReleasedAt { get; init; }

    [Stored("operating_system")] public string OperatingSystem { get; init; } = "";

    /// <summary>
    /// The invariant culture keeps the date independent of the computer's language: 9 March 2024
    /// gives 03/09/2024.
    /// </summary>
    public override string ToString() => string.Create(System.Globalization.CultureInfo.InvariantCulture,
        $"{BundleId}: release {Version} for {OperatingSystem} ({ReleasedAt:d})");
}
