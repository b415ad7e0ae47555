/*
 * Fetches the child profiles of the account whose ID is in the login token, and turns the JSON
 * answer into Profile objects. GetProfiles does the work through RequestProfiles, and Get filters
 * its result.
 */
using Newtonsoft.Json.Linq;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Galleries;

/// <summary>Reads the profiles of the signed-in account. All methods that would change them throw.</summary>
internal sealed class FamilyChildren(ServiceAddresses addresses, IAuthorizationTokenProvider login, IStorageToken key, WebRequests web)
    : IProfileService
{
    /// <summary>
    /// Empty without a token or without a user ID in it.
    /// </summary>
    public string Account => login.AuthorizationToken is { } known ? JwtTokenDecoder.ExtractUserIdFromToken(known.AccessToken) ?? "" : "";

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default)
    {
        try
        {
            return await RequestProfiles(token);
        }
        catch (WebRequestException exception) when (exception.StatusCode == 401)
        {
            // Retries once after a refresh; a second 401 reaches the caller. RequestProfiles
            // builds a new message each time, since an HttpRequestMessage can't be sent twice and
            // the header must carry the new token.
            await key.RefreshToken(token);
            return await RequestProfiles(token);
        }
    }

    /// <summary>
    /// Loads the whole list for one profile, and throws InvalidOperationException if the ID isn't
    /// in it.
    /// </summary>
    public async Task<IProfile> Get(string id, CancellationToken token = default) =>
        (await GetProfiles(token)).First(child => child.Id == id);

    /// <summary>
    /// Throws at the call itself instead of returning a failed task.
    /// </summary>
    public Task<IProfile> Create(string nickname, CancellationToken token = default) => throw CreateException();

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => throw CreateException();

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => throw CreateException();

    private static NotSupportedException CreateException() => new("Profiles are read-only here. Change them in tools/services.");

    private async Task<ReceivedList<IProfile>> RequestProfiles(CancellationToken token)
    {
        var request = new HttpRequestMessage(HttpMethod.Get, $"{addresses.Family.Children}/{Account}/family");
        request.Headers.TryAddWithoutValidation("Authorization", $"Bearer {key.AuthToken}");
        var response = JObject.Parse((await web.Send(request, token: token)).Text);
        return [.. response["profiles"]!.Select(child => new Profile((string)child["id"]!, (string)child["nickname"]!))];
    }
}
