using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Returns the releases of this game, such as the latest one and the minimal one that may still be used. Throws a
/// <see cref="NoReleaseException"/> if nothing is published, and a <see cref="WebRequestException"/> if no service answers.
/// </summary>
public interface IAppReleaseService
{
    Task<AppReleaseInfo> GetLatestRelease() => GetRelease("latest");

    Task<AppReleaseInfo> GetMinimalRelease() => GetRelease("minimal");

    Task<AppReleaseInfo> GetRelease(string version);

    /// <summary>Returns the releases for this operating system.</summary>
    Task<ReceivedList<AppReleaseInfo>> GetReleases();

    Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems();
}
