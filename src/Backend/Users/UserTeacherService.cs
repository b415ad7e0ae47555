using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Loads the data of the signed-in teacher or parent.</summary>
public sealed class UserTeacherService(string endPoint, WebRequests web) : BackendService(endPoint, web), IUserService<UserTeacherInfo>
{
    public Task<UserTeacherInfo> GetUserInfo(CancellationToken token = default) =>
        Ask<UserTeacherInfo>(HttpMethod.Get, null, token, "users", "me");
}
