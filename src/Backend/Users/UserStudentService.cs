/*
 * Reads and renames pupils below "profiles", where the signed-in pupil is addressed by the id
 * "me". An empty response to any of these requests becomes a BackendException with status 404.
 */
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <inheritdoc cref="IStudentService"/>
public sealed class UserStudentService(string endPoint, WebRequests web) : BackendService(endPoint, web), IStudentService
{
    public Task<UserStudentInfo> GetUserInfo(CancellationToken token = default) => GetStudent("me", token);

    public Task<UserStudentInfo> GetStudent(string id, CancellationToken token = default) =>
        Ask<UserStudentInfo>(HttpMethod.Get, null, token, "profiles", id);

    /// <summary>Sends only the id and the name, not the other data of the pupil.</summary>
    public Task<UserStudentInfo> UpdateStudent(UserStudentInfo profile, CancellationToken token = default)
    {
        var update = new UserStudentInfo { Id = profile.Id, UserName = profile.UserName };
        // The id is both in the path and in the body. As a PUT, the request waits 30 seconds with
        // the default Timeout of 10.
        return Ask<UserStudentInfo>(HttpMethod.Put, FieldJsonSerializer.Untyped.Serialize(update), token, "profiles", profile.Id);
    }
}
