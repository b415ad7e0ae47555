using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Knows the classes of the user who is signed in.</summary>
public interface IGroupService : IAuthenticable
{
    Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken token = default);

    Task<ReceivedList<GroupInfo>> GetGroupsInfo(CancellationToken token = default);

    /// <summary>Fails with the status 404 when no class has this code.</summary>
    Task<GroupInfo> JoinGroup(string groupCode, CancellationToken token = default);

    Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken token = default);
}
