using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Reads and changes the school classes of the signed-in user.</summary>
public interface IGroupService : IAuthenticable
{
    Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken token = default);

    Task<ReceivedList<GroupInfo>> GetGroupsInfo(CancellationToken token = default);

    /// <summary>Throws a <see cref="BackendException"/> if no class has this code: with status 404, or 401 from the in-memory school.</summary>
    Task<GroupInfo> JoinGroup(string groupCode, CancellationToken token = default);

    Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken token = default);
}
