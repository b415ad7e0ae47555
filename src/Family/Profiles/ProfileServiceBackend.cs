using System.Globalization;
using System.Net;
using System.Net.Http;
using Newtonsoft.Json;

namespace Pawnhollow.Family;

/// <summary>The children of the account that is signed in, as the server of the family knows them.</summary>
public sealed class ProfileServiceBackend(FamilyLoginAccessController login, AccountRequests requests, IProfileManager children, ProfileArchive archive) : IProfileService
{
    public string Account => login.CurrentUserId;

    public async Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        (await requests.AskChildren<ProfileDto>(HttpMethod.Post, BodyOf(nickname, new ProfileMetadata()), token)).ToProfile();

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) =>
        (await requests.AskChildren<Listing>(HttpMethod.Get, null, token)).Profiles?.ThrowIfNothingValid().As<IProfile>(one => one.ToProfile())
            ?? throw new UnreadableAnswerException("The server has not told which children there are.");

    public async Task<IProfile> Get(string id, CancellationToken token = default) =>
        (await requests.AskChildren<ProfileDto>(HttpMethod.Get, null, token, id)).ToProfile();

    public async Task<IProfile> Update(IProfile profile, CancellationToken token = default) =>
        (await requests.AskChildren<ProfileDto>(HttpMethod.Put, BodyOf(profile.Nickname, profile.Family), token, profile.Id)).ToProfile();

    /// <summary>
    /// Deletes a child in the account. That it is not found there is as good: it was deleted elsewhere, or the answer to an earlier try was
    /// lost. But a proxy may say that as well, so the list of all children is asked. When that list has lost all children of the family, it
    /// proves nothing, however long ago that was: who is taken for deleted by mistake comes back one day.
    /// </summary>
    public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
    {
        try
        {
            await requests.AskChildren(HttpMethod.Delete, null, token, profile.Id);
        }
        catch (BackendException exception) when (exception.StatusCode is HttpStatusCode.NotFound or HttpStatusCode.Gone)
        {
            var listed = await GetProfiles(token);
            if (!listed.IsKnownToLack(profile)) throw;
            // By then the game may have put the others aside for the same reason.
            if (listed.Count == 0 && children.Concat(archive.All).Any(other => other.Account == Account && !other.Equals(profile)))
                throw new UnreadableAnswerException("The server knows no child of this family at the moment.");
        }
        return profile;
    }

    /// <summary>The form in which all games of the family write a child.</summary>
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

    [Stored("ProfileList")]
    private sealed class Listing
    {
        [Stored("profiles")] public ReceivedList<ProfileDto>? Profiles { get; set; }
    }
}
