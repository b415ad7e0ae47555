using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Tells which releases of this game there are, and which of them is the newest and the oldest that may still be played. Each question fails with
/// a <see cref="NoReleaseException"/> when nothing is published, and with a <see cref="WebRequestException"/> when no service answers.
/// </summary>
public interface IAppReleaseService
{
    Task<AppReleaseInfo> GetLatestRelease() => GetRelease("latest");

    Task<AppReleaseInfo> GetMinimalRelease() => GetRelease("minimal");

    Task<AppReleaseInfo> GetRelease(string version);

    /// <summary>Those for this system.</summary>
    Task<ReceivedList<AppReleaseInfo>> GetReleases();

    Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems();
}
