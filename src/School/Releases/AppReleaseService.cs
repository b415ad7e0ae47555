using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <inheritdoc cref="IAppReleaseService"/>
public sealed class AppReleaseService(ServiceAddresses addresses, AppInfo app, WebRequests web) : IAppReleaseService
{
    public async Task<AppReleaseInfo> GetRelease(string version)
    {
        var release = await Get<AppReleaseInfo>($"/{app.PlatformName}/{version}");
        return Version.TryParse(release.Version, out _) ? release : throw new NoReleaseException(app.BundleId ?? "", app.PlatformName,
            new UnreadableAnswerException($"\"{release.Version}\" is not a version number."));
    }

    public Task<ReceivedList<AppReleaseInfo>> GetReleases() => Get<ReceivedList<AppReleaseInfo>>($"/{app.PlatformName}");

    public Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems() => Get<ReceivedList<AppReleaseInfo>>("");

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
