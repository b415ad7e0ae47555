/*
 * Fetches releases as JSON over HTTP, where a longer path narrows the answer: the bundle id alone
 * covers all systems, a platform one system, and a version one release. The public methods fill in
 * the values of the running app and share Get, which reports a missing address, a 404 or an
 * unreadable answer as NoReleaseException. Other errors reach the caller unchanged.
 */
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <inheritdoc cref="IAppReleaseService"/>
public sealed class AppReleaseService(ServiceAddresses addresses, AppInfo app, WebRequests web) : IAppReleaseService
{
    private string OwnBundleId => app.BundleId ?? "";

    public async Task<AppReleaseInfo> GetRelease(string version, string? platform = null, string? bundleId = null)
    {
        (platform, bundleId) = (platform ?? app.PlatformName, bundleId ?? OwnBundleId);
        var release = await Get<AppReleaseInfo>(bundleId, platform, version);
        // Callers can rely on a version that parses: "1.2" passes, while "7" or "1.2-beta" ends as
        // NoReleaseException with the reason inside.
        return Version.TryParse(release.Version, out _) ? release : throw new NoReleaseException(bundleId, platform,
            new UnreadableAnswerException($"\"{release.Version}\" is not a version number."));
    }

    public Task<ReceivedList<AppReleaseInfo>> GetReleases(string? platform = null, string? bundleId = null) =>
        Get<ReceivedList<AppReleaseInfo>>(bundleId ?? OwnBundleId, platform ?? app.PlatformName);

    public Task<ReceivedList<AppReleaseInfo>> GetReleasesOfAllSystems(string? bundleId = null) =>
        Get<ReceivedList<AppReleaseInfo>>(bundleId ?? OwnBundleId);

    private async Task<T> Get<T>(string bundleId, string platform = "", string version = "")
    {
        if (addresses.Releases.Length == 0) throw new NoReleaseException(bundleId, platform);
        try
        {
            // Empty parts are dropped to avoid double slashes: "app", "win" and "1.2" end in
            // app/win/1.2.json, "app" alone in app.json.
            var route = string.Join('/', new[] { addresses.Releases, bundleId, platform, version }.Where(part => part.Length > 0));
            var answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, route + ".json"));
            return ServiceAnswer.Find<T>(answer.Text) ?? throw new NoReleaseException(bundleId, platform);
        }
        catch (Exception exception) when (exception is WebRequestException { StatusCode: 404 } or UnreadableAnswerException)
        {
            throw new NoReleaseException(bundleId, platform, exception);
        }
    }
}
