using System.Globalization;
using Newtonsoft.Json;

namespace Pawnhollow.Family;

/// <summary>Client of the profile service, for the profiles of the signed-in account.</summary>
public sealed class ProfileServiceBackend(FamilyLoginAccessController login, AccountRequests requests, IProfileManager children) : IProfileService
{
    public string Account => login.CurrentUserId;

    public bool IsAnonymous => login.CurrentUserIsStubUser;

    public async Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        (await requests.AskChildren<ProfileDto>(HttpMethod.Post, BodyOf(nickname, new ProfileMetadata()), token)).ToProfile();

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) =>
        (await requests.AskChildren<ProfileListing>(HttpMethod.Get, null, token)).Profiles?.ThrowIfNothingValid().As<IProfile>(one => one.ToProfile())
            ?? throw new UnreadableAnswerException("The server's answer contains no list of profiles.");

    public async Task<IProfile> Get(string id, CancellationToken token = default) =>
        (await requests.AskChildren<ProfileDto>(HttpMethod.Get, null, token, id)).ToProfile();

    public async Task<IProfile> Update(IProfile profile, CancellationToken token = default) =>
        (await requests.AskChildren<ProfileDto>(HttpMethod.Put, BodyOf(profile.Nickname, profile.Family), token, profile.Id)).ToProfile();

    /// <summary>
    /// Deletes a profile in the account. After an error, the list of all profiles tells whether that has happened: the response may be lost, or another device
    /// was faster. An empty list proves nothing while the family has other profiles: the server may have lost them all, and this one would come back with them.
    /// </summary>
    public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
    {
        try
        {
            await requests.AskChildren(HttpMethod.Delete, null, token, profile.Id);
        }
        catch (ServiceException)
        {
            var listed = await GetProfiles(token);
            if (!listed.IsKnownToLack(profile)) throw;
            if (listed.Count == 0 && children.Any(other => other.Account == Account && other.IdInAccount != profile.Id))
                throw new UnreadableAnswerException("The server lists no profiles, so the deletion is not confirmed.");
        }
        return profile;
    }

    /// <summary>The JSON in which all games of the family write a profile.</summary>
    public static string BodyOf(string nickname, ProfileMetadata child)
    {
        var parts = new List<string> { $"\"nickname\":{JsonConvert.ToString(nickname)} " };
        if (child.Birthday is [var year, var month, var day])
        {
            parts.Add(string.Create(CultureInfo.InvariantCulture,
                $" \"birthday\":[{year}, {Math.Clamp(month, 0, 11)}, {Math.Clamp(day, 1, 31)}]"));
        }
        if (!string.IsNullOrWhiteSpace(child.EmoteId)) parts.Add($" \"avatar\": {{ \"emoteId\": {JsonConvert.ToString(child.EmoteId)} }}");
        return $"{{{string.Join(',', parts)}}}";
    }
}
