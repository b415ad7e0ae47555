/*
 * Maps each group operation to one request below "groups" and lets the base class authenticate,
 * send and deserialize it. Reads use GET; joining and adding use POST, which gets at least 30
 * seconds.
 */
using Newtonsoft.Json;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <inheritdoc cref="IGroupService"/>
public sealed class GroupService(string endPoint, WebRequests web) : BackendService(endPoint, web), IGroupService
{
    public async Task<ReceivedList<GroupInfo>> GetGroupsInfo(CancellationToken token = default) =>
        (await Ask<ReceivedList<GroupInfo>>(HttpMethod.Get, null, token, "groups")).ThrowIfNothingValid();

    /// <summary>
    /// An empty groupId throws an ArgumentException in Route instead of requesting the whole list.
    /// </summary>
    public Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken token = default) =>
        Ask<GroupInfo>(HttpMethod.Get, null, token, "groups", groupId);

    /// <summary>
    /// The typed code goes into the body, so Route's check of path segments doesn't apply to it:
    /// "AB1" is sent as { "group_code": "AB1" }.
    /// </summary>
    public Task<GroupInfo> JoinGroup(string groupCode, CancellationToken token = default) =>
        Ask<GroupInfo>(HttpMethod.Post, Body("group_code", groupCode), token, "groups", "join");

    public Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken token = default) =>
        Ask<GroupInfo>(HttpMethod.Post, Body("profile_id", profileId), token, "groups", groupId, "profiles");

    /// <summary>Builds a JSON object with one member. Escapes the value, because a child has typed it.</summary>
    private static string Body(string name, string value) => $"{{ \"{name}\": {JsonConvert.ToString(value)} }}";
}
