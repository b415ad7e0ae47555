using System.Globalization;

namespace Pawnhollow.Sync;

/// <summary>An in-memory profile server with simulated delays, for sample accounts and for tests.</summary>
public sealed class ProfileServiceStub(IEnumerable<Profile> known, double delay = 0.1) : IProfileService
{
    private readonly List<Profile> profiles = [.. known];
    private long lastId = -1;

    public string Account => "";

    public async Task<IProfile> Create(string nickname, CancellationToken token = default)
    {
        await RealSeconds(delay, token);
        // Never reuse an id: the progress of a deleted profile may still be stored under it.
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

    /// <summary>Updates only the nickname, since this stub stores no other details.</summary>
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
        return profiles.Find(profile => profile.Id == id) ?? throw new ArgumentException($"There is no profile {id}.");
    }
}
