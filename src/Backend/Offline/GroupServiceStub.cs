/*
 * Answers class requests from the lists in the shared `BackendStub`, so a pupil added here shows
 * up in later reads. Each request first resolves its user through `GetUser`, which fails with 401
 * or 403 before a class is looked up. Both ways of adding a pupil end in `Add`.
 */
using System.Net;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Reads and changes the classes of the in-memory school.</summary>
public sealed class GroupServiceStub(BackendStub backend, NetworkStub network) : BackendServiceStub(backend, network), IGroupService
{
    public async Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken token = default)
    {
        var user = await GetUser<IUserInfo>(token);
        var group = Backend.Groups.Find(group => group.Id == groupId) ?? throw Refuse(HttpStatusCode.NotFound);
        // Membership as a pupil is not enough here: a pupil of the class gets 403, though
        // `GetGroupsInfo` lists that class for them.
        return group.Teachers.Contains(user.Id) ? Backend.GetGroupFromStub(group) : throw Refuse(HttpStatusCode.Forbidden);
    }

    public async Task<ReceivedList<GroupInfo>> GetGroupsInfo(CancellationToken token = default)
    {
        var user = await GetUser<IUserInfo>(token);
        return [.. Backend.Groups.Where(group => group.Students.Contains(user.Id) || group.Teachers.Contains(user.Id))
            .Select(Backend.GetGroupFromStub)];
    }

    public async Task<GroupInfo> JoinGroup(string groupCode, CancellationToken token = default)
    {
        var user = await GetUser<UserStudentInfo>(token);
        return Add(user.Id, Backend.Groups.Find(group => group.Code == groupCode));
    }

    public async Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken token = default)
    {
        var user = await GetUser<UserTeacherInfo>(token);
        // Another teacher's class counts as not found, so it ends in the 401 of `Add`, even if the
        // pupil is unknown too.
        var group = Backend.Groups.Find(group => group.Id == groupId && group.Teachers.Contains(user.Id));
        if (group is not null && !Backend.Students.Exists(student => student.Id == profileId)) throw Refuse(HttpStatusCode.NotFound);
        return Add(profileId, group);
    }

    private GroupInfo Add(string student, BackendGroupStub? group)
    {
        if (group is null) throw Refuse(HttpStatusCode.Unauthorized);
        // Joining twice succeeds and leaves a single entry.
        if (!group.Students.Contains(student)) group.Students.Add(student);
        return Backend.GetGroupFromStub(group);
    }
}
