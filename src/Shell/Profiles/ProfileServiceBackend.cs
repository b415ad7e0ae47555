/*
 * Creates, lists, reads, changes and deletes the children of an account through requests to the
 * family's server. The public calls go through Ask, which checks the login and renews the token,
 * and AskOnce, which builds the route and sends. Except after a deletion, the answer is read into
 * new profiles, so callers get what the server says.
 */
using System.Globalization;
using System.Net;
using System.Net.Http;
using Newtonsoft.Json;

namespace Pawnhollow.Shell;

/// <summary>The children of the account that is signed in, as the server of the family knows them.</summary>
public sealed class ProfileServiceBackend(BackendSettings backend, FamilyLoginAccessController login, LoginToken key, FamilyRequests requests)
    : IProfileService
{
    public string Account => login.CurrentUserId;

    public async Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        FamilyRequests.Read<ProfileDto>(await Ask(HttpMethod.Post, BodyOf(nickname, new ProfileMetadata()), token)).ToProfile();

    /// <summary>
    /// An empty list is a valid answer, but a missing one fails, so that it is not taken for an
    /// account without children.
    /// </summary>
    public async Task<IReadOnlyList<IProfile>> GetProfiles(CancellationToken token = default) =>
        FamilyRequests.Read<ProfileList>(await Ask(HttpMethod.Get, null, token)).Profiles is { } listed
            ? [.. listed.Select(one => one.ToProfile())]
            : throw new UnreadableDataException("The server has not told which children there are.");

    public async Task<IProfile> Get(string id, CancellationToken token = default) =>
        FamilyRequests.Read<ProfileDto>(await Ask(HttpMethod.Get, null, token, id)).ToProfile();

    public async Task<IProfile> Update(IProfile profile, CancellationToken token = default) =>
        FamilyRequests.Read<ProfileDto>(await Ask(HttpMethod.Put, BodyOf(profile.Nickname, profile.Family), token, profile.Id)).ToProfile();

    /// <summary>
    /// Only the id is sent, so a profile without a name will do. The answer is not read, and the
    /// same object comes back.
    /// </summary>
    public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
    {
        await Ask(HttpMethod.Delete, null, token, profile.Id);
        return profile;
    }

    /// <summary>The form in which all games of the family write a child.</summary>
    public static string BodyOf(string nickname, ProfileMetadata child)
    {
        var parts = new List<string> { $"\"nickname\":{JsonConvert.ToString(nickname)} " };
        // A birthday without exactly three numbers is left out. Months count from 0, so [2015, 12,
        // 0] is written as [2015, 11, 1]; the day is not checked against the length of the month.
        if (child.Birthday is [var year, var month, var day])
        {
            parts.Add(string.Create(CultureInfo.InvariantCulture,
                $" \"birthday\":[{year}, {Math.Clamp(month, 0, 11)}, {Math.Clamp(day, 1, 31)}]"));
        }
        if (!string.IsNullOrWhiteSpace(child.EmoteId)) parts.Add($" \"avatar\": {{ \"emoteId\": {JsonConvert.ToString(child.EmoteId)} }}");
        return $"{{{string.Join(',', parts)}}}";
    }

    /// <summary>A token may have run out though the clock of this device says otherwise.</summary>
    private async Task<string> Ask(HttpMethod method, string? body, CancellationToken token, params string[] child)
    {
        if (!login.LoggedIn) throw new LoginAccessException("Without an account there are no children on the server.");
        if (key.HasRunOut) await key.RefreshToken(token);
        try
        {
            return await AskOnce(method, body, token, child);
        }
        catch (BackendException exception) when (exception.StatusCode == HttpStatusCode.Unauthorized)
        {
            // Renews and asks just once more; if that is refused too, the caller gets the
            // exception.
            await key.RefreshToken(token);
            return await AskOnce(method, body, token, child);
        }
    }

    /// <summary>
    /// Reads the token anew at each call, so the second try carries the renewed one. Without an id
    /// the route means all children of the account.
    /// </summary>
    private Task<string> AskOnce(HttpMethod method, string? body, CancellationToken token, string[] child) =>
        requests.Ask(method, FamilyRequests.Route(backend.Addresses.Children, [Account, "family", .. child]), key.AuthToken, body, token);
}
