namespace Pawnhollow.Shell;

/// <summary>Without servers the list on this computer is the only one there is.</summary>
public sealed class OfflineChildren(IProfileManager children) : IProfileService
{
    public string Account => "";

    /// <summary>An id that was used once stays with the progress that may still lie under it.</summary>
    public Task<IProfile> Create(string nickname, CancellationToken token = default) =>
        Task.FromResult<IProfile>(new Profile($"alone-{Guid.NewGuid():N}", nickname));

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => Task.FromResult(profile);

    public Task<IProfile> Get(string id, CancellationToken token = default) =>
        Task.FromResult(children.Get(id) ?? throw new ArgumentException($"No child here has the id {id}.", nameof(id)));

    public Task<IReadOnlyList<IProfile>> GetProfiles(CancellationToken token = default) => Task.FromResult<IReadOnlyList<IProfile>>([.. children]);
}
