using System.Net.Http;
using Newtonsoft.Json.Linq;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Galleries;

/// <summary>Reads the profiles of the signed-in account. They can't be changed here.</summary>
internal sealed class FamilyChildren(ServiceAddresses addresses, IAuthorizationTokenProvider login, IStorageToken key, WebRequests web)
    : IProfileService
{
    public string Account => login.AuthorizationToken is { } known ? JwtTokenDecoder.ExtractUserIdFromToken(known.AccessToken) ?? "" : "";

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default)
    {
        try
        {
            return await Ask(token);
        }
        catch (WebRequestException exception) when (exception.StatusCode == 401)
        {
            await key.RefreshToken(token);
            return await Ask(token);
        }
    }

    public async Task<IProfile> Get(string id, CancellationToken token = default) =>
        (await GetProfiles(token)).First(child => child.Id == id);

    public Task<IProfile> Create(string nickname, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => throw Refuse();

    private static NotSupportedException Refuse() => new("Children are added and changed on the page of the services.");

    private async Task<ReceivedList<IProfile>> Ask(CancellationToken token)
    {
        var question = new HttpRequestMessage(HttpMethod.Get, $"{addresses.Family.Children}/{Account}/family");
        question.Headers.TryAddWithoutValidation("Authorization", $"Bearer {key.AuthToken}");
        var answer = JObject.Parse((await web.Send(question, token: token)).Text);
        return [.. answer["profiles"]!.Select(child => new Profile((string)child["id"]!, (string)child["nickname"]!))];
    }
}
