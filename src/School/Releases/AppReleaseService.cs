using System.Net.Http;
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Asks which releases of this game there are, and which of them is the newest and the oldest that may still be played. Each question fails
/// with a <see cref="NoReleaseException"/> when nothing is published, and with a <see cref="WebRequestException"/> when no service answers.
/// </summary>
public sealed class AppReleaseService(ServiceAddresses addresses, AppInfo app, WebRequests web)
{
    public Task<AppReleaseInfo> GetLatestRelease() => GetRelease("latest");

    public Task<AppReleaseInfo> GetMinimalRelease() => GetRelease("minimal");

    public async Task<AppReleaseInfo> GetRelease(string version)
    {
        var release = await Get<AppReleaseInfo>($"/{app.PlatformName}/{version}");
        return Version.TryParse(release.Version, out _) ? release : throw new NoReleaseException(app.BundleId ?? "", app.PlatformName,
            new UnreadableAnswerException($"\"{release.Version}\" is no version."));
    }

    /// <summary>Those for this system.</summary>
    public Task<Told<AppReleaseInfo>> GetReleases() => Get<Told<AppReleaseInfo>>($"/{app.PlatformName}");

    public Task<Told<AppReleaseInfo>> GetReleasesOfAllSystems() => Get<Told<AppReleaseInfo>>("");

    private async Task<T> Get<T>(string route)
    {
        var bundle = app.BundleId ?? "";
        if (addresses.Releases.Length == 0) throw new NoReleaseException(bundle, app.PlatformName);
        try
        {
            var answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, $"{addresses.Releases}/{bundle}{route}.json"));
            return ServiceAnswer.Find<T>(answer.Text) ?? throw new NoReleaseException(bundle, app.PlatformName);
        }
        catch (Exception exception) when (exception is WebRequestException { StatusCode: 404 } or UnreadableAnswerException)
        {
            throw new NoReleaseException(bundle, app.PlatformName, exception);
        }
    }
}
