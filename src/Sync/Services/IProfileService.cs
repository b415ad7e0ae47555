namespace Pawnhollow.Sync;

/// <summary>The list of children on a server.</summary>
public interface IProfileService
{
    Task<IProfile> Create(string nickname, CancellationToken token = default);

    Task<IProfile> Delete(IProfile profile, CancellationToken token = default);

    Task<IProfile> Update(IProfile profile, CancellationToken token = default);

    Task<IProfile> Get(string id, CancellationToken token = default);

    Task<IReadOnlyList<IProfile>> GetProfiles(CancellationToken token = default);
}
