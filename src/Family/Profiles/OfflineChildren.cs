namespace Pawnhollow.Family;

/// <summary>Replaces the profile service when there is no server. The local list is then the only one.</summary>
public sealed class OfflineChildren(IProfileManager children) : IProfileService
{
    /// <summary>Profile ids begin with this. Part of the file names of their saves.</summary>
    internal const string IdPrefix = "alone-";

    public string Account => "";

    /// <summary>Creates a profile with a new id, because an old save may still exist under a used one.</summary>
    public Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        Task.FromResult<IProfile>(new Profile($"{IdPrefix}{Guid.NewGuid():N}", nickname));

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Get(string id, CancellationToken token = default) =>
        Task.FromResult(children.Get(id) ?? throw new ArgumentException($"There is no local profile with the id {id}.", nameof(id)));

    public Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) => Task.FromResult<ReceivedList<IProfile>>([.. children]);
}
