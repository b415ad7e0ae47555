using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The profile service of a school, needed for its <see cref="Account"/>. Pupils are created and deleted on the website of the school, and
/// <see cref="ProfileUserBackendSynchronizer"/> sends their new names.
/// </summary>
public sealed class ProfileUserService(LoginAccessController login, IStudentService students) : IProfileService
{
    public string Account => login.CurrentUser?.Id ?? "";

    public Task<IProfile> Create(string nickname, CancellationToken token = default) => throw Refuse();

    public async Task<IProfile> Update(IProfile profile, CancellationToken token = default)
    {
        await students.UpdateStudent(new UserStudentInfo { Id = profile.Id, UserName = profile.Nickname }, token);
        return profile;
    }

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Get(string id, CancellationToken token = default) => throw Refuse();

    public Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) => throw Refuse();

    private static NotSupportedException Refuse() => new("This is not supported: the pupils of a school are managed on its website.");
}
