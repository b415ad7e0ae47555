using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Says to whom the pupils on this device belong. They are added and deleted on the website of the school, and <see cref="ProfileUserBackendSynchronizer"/>
/// tells the school their new names.
/// </summary>
public sealed class ProfileUserService(LoginAccessController login) : IProfileService
{
    public string Account => login.CurrentUser?.Id ?? "";

    public Task<IProfile> Create(string nickname, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Get(string id, CancellationToken token = default) => throw Refuse();

    public Task<Told<IProfile>> GetProfiles(CancellationToken token = default) => throw Refuse();

    private static NotSupportedException Refuse() => new("The school looks after its list of pupils on its website.");
}
