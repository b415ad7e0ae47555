namespace Pawnhollow.Family;

/// <summary>
/// Profiles of the sample accounts. Includes those that a tester created in an earlier session, because they are still on this
/// computer.
/// </summary>
public sealed class SampleChildren(SampleFamily family, FamilyLoginAccessController login, IProfileManager here) : IProfileService
{
    private ProfileServiceStub? all;

    public string Account => login.CurrentUserId;

    public bool IsAnonymous => login.CurrentUserIsStubUser;

    private ProfileServiceStub All => all ??= Begin();

    public async Task<IProfile> Create(string nickname, CancellationToken token = default)
    {
        var made = await All.Create(nickname, token);
        family.Owners[made.Id] = Account;
        return made;
    }

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => All.Delete(profile, token);

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => All.Update(profile, token);

    public Task<IProfile> Get(string id, CancellationToken token = default) => All.Get(id, token);

    public async Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) =>
        [.. (await All.GetProfiles(token)).Where(child => family.Owners.GetValueOrDefault(child.Id) == Account)];

    private ProfileServiceStub Begin()
    {
        Profile[] samples =
        [
            new("sample-1", "Mia", new ProfileMetadata { EmoteId = "sheep" }), new("sample-2", "Oskar", new ProfileMetadata { EmoteId = "robot" }),
            new("sample-3", "Liv", new ProfileMetadata { EmoteId = "sheep" }),
        ];
        var made = here.Where(child => child.Account.Length > 0 && !samples.Contains(child))
            .Select(child => new Profile(child.IdInAccount, child.Nickname, child.Metadata)).ToArray();
        foreach (var child in made) family.Owners[child.Id] = child.Account;
        return new ProfileServiceStub([.. samples, .. made]);
    }
}
