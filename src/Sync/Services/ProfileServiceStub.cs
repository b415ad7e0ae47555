using System.Globalization;

namespace Pawnhollow.Sync;

/// <summary>A server in the memory of the game, which takes its time as a real one does: for playing offline, and to try things.</summary>
public sealed class ProfileServiceStub(IEnumerable<Profile> known, double delay = 0.1) : IProfileService
{
    private readonly List<Profile> profiles = [.. known];
    private long lastId = -1;

    public string Account => "";

    public async Task<IProfile> Create(string nickname, CancellationToken token = default)
    {
        await RealSeconds(delay, token);
        // An id that was used once stays with the progress that may still lie under it.
        lastId = profiles.Select(profile => long.TryParse(profile.Id, CultureInfo.InvariantCulture, out var id) ? id : -1).Append(lastId).Max() + 1;
        var profile = new Profile(lastId.ToString(CultureInfo.InvariantCulture), nickname);
        profiles.Add(profile);
        return profile;
    }

    public async Task<IProfile> Delete(IProfile profile, CancellationToken token = default)
    {
        await Find(profile.Id, token);
        profiles.RemoveAll(profile.Equals);
        return profile;
    }

    /// <summary>A server knows no more of a profile than its name.</summary>
    public async Task<IProfile> Update(IProfile profile, CancellationToken token = default)
    {
        (await Find(profile.Id, token)).Nickname = profile.Nickname;
        return profile;
    }

    public async Task<IProfile> Get(string id, CancellationToken token = default) => await Find(id, token);

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default)
    {
        await RealSeconds(delay, token);
        return [.. profiles.Select(profile => new Profile(profile.Id, profile.Nickname))];
    }

    private async Task<Profile> Find(string id, CancellationToken token)
    {
        await RealSeconds(delay, token);
        return profiles.Find(profile => profile.Id == id) ?? throw new ArgumentException("This should be a status code");
    }
}
