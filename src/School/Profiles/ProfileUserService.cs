using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>The pupils of a school as a list of children. They come and go there, so here they can only be renamed.</summary>
public sealed class ProfileUserService(IStudentService students, LoginAccessController login) : IProfileService
{
    public string Account => login.CurrentUser?.Id ?? "";

    public async Task<IProfile> Update(IProfile profile, CancellationToken token = default)
    {
        await students.UpdateStudent(new UserStudentInfo { Id = profile.Id, UserName = profile.Nickname }, token);
        return profile;
    }

    public Task<IProfile> Create(string nickname, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => throw Refuse();

    public Task<IProfile> Get(string id, CancellationToken token = default) => throw Refuse();

    public Task<IReadOnlyList<IProfile>> GetProfiles(CancellationToken token = default) => throw Refuse();

    private static NotSupportedException Refuse() => new("Pupils are added and deleted on the website of the school.");
}
