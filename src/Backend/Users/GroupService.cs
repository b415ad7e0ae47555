using System.Net.Http;
using Newtonsoft.Json;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <inheritdoc cref="IGroupService"/>
public sealed class GroupService(string endPoint, WebRequests web) : BackendService(endPoint, web), IGroupService
{
    private readonly Dictionary<string, GroupInfo> received = [];

    public GroupInfo? Recall(string groupId) => received.GetValueOrDefault(groupId);

    public async Task<ReceivedList<GroupInfo>> GetGroupsInfo(CancellationToken token = default)
    {
        var groups = (await Ask<ReceivedList<GroupInfo>>(HttpMethod.Get, null, token, "groups")).ThrowIfNothingValid();
        foreach (var group in groups) received[group.Id] = group;
        return groups;
    }

    public Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken token = default) =>
        AskForGroup(HttpMethod.Get, null, token, "groups", groupId);

    public Task<GroupInfo> JoinGroup(string groupCode, CancellationToken token = default) =>
        AskForGroup(HttpMethod.Post, Body("group_code", groupCode), token, "groups", "join");

    public Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken token = default) =>
        AskForGroup(HttpMethod.Post, Body("profile_id", profileId), token, "groups", groupId, "profiles");

    private async Task<GroupInfo> AskForGroup(HttpMethod method, string? body, CancellationToken token, params string[] path)
    {
        var group = await Ask<GroupInfo>(method, body, token, path);
        return received[group.Id] = group;
    }

    /// <summary>Builds a JSON object with one member. Escapes the value, because a child has typed it.</summary>
    private static string Body(string name, string value) => $"{{ \"{name}\": {JsonConvert.ToString(value)} }}";
}
