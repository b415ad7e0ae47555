using System.Net.Http;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <inheritdoc cref="IStudentService"/>
public sealed class UserStudentService(string endPoint, WebRequests web) : BackendService(endPoint, web), IStudentService
{
    public Task<UserStudentInfo> GetUserInfo(CancellationToken token = default) => GetStudent("me", token);

    public Task<UserStudentInfo> GetStudent(string id, CancellationToken token = default) =>
        Ask<UserStudentInfo>(HttpMethod.Get, null, token, "profiles", id);

    /// <summary>Only id and name are sent, whatever else the server once said of the pupil.</summary>
    public Task<UserStudentInfo> UpdateStudent(UserStudentInfo profile, CancellationToken token = default)
    {
        var sent = new UserStudentInfo { Id = profile.Id, UserName = profile.UserName };
        return Ask<UserStudentInfo>(HttpMethod.Put, FieldJsonSerializer.Plain.Serialize(sent), token, "profiles", profile.Id);
    }
}
