using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Returns the releases of this game, such as the latest one and the minimal one that may still be used. Throws a
/// <see cref="NoReleaseException"/> if nothing is published, and a <see cref="WebRequestException"/> if no service answers.
/// </summary>
/// <remarks>For another game pass its bundle id, and for another operating system its name, as in <see cref="AppInfo.PlatformName"/>.</remarks>
public interface IAppReleaseService
{
    Task<AppReleaseInfo> GetLatestRelease() => GetRelease("latest");

    Task<AppReleaseInfo> GetMinimalRelease() => GetRelease("minimal");

    Task<AppReleaseInfo> GetRelease(string version, string? platform = null, string? bundleId = null);

    /// <summary>Returns the releases for one operating system, by default this one.</summary>
    Task<ReceivedList<AppReleaseInfo>> GetReleases(string? platform = null, string? bundleId = null);

    Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems(string? bundleId = null);
}
