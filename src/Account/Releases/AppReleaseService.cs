using System.Net.Http;
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.Account;

/// <summary>Asks which release is the newest, and which is the oldest that may still be played.</summary>
public sealed class AppReleaseService(ServiceAddresses addresses, AppInfo app, WebRequests web)
{
    public Task<Version?> GetLatestRelease() => GetRelease("latest");

    public Task<Version?> GetMinimalRelease() => GetRelease("minimal");

    /// <summary>Null when nothing is published that could be read. Fails when the service does not answer.</summary>
    private async Task<Version?> GetRelease(string name)
    {
        if (addresses.Releases.Length == 0) return null;
        var address = $"{addresses.Releases}/{app.BundleId}/{app.PlatformName}/{name}.json";
        try
        {
            var answer = (await web.Send(new HttpRequestMessage(HttpMethod.Get, address))).Text;
            return Version.TryParse(FieldJsonSerializer.Plain.Deserialize<AppReleaseInfo>(answer)?.Version, out var version) ? version : null;
        }
        catch (WebRequestException exception) when (exception.StatusCode == 404)
        {
            return null;
        }
        catch (UnreadableDataException)
        {
            return null;
        }
    }
}
