/*
 * Takes the user that FindUser yields and answers with status 404 when that is null or of another
 * type than T.
 */
using System.Net;

namespace Pawnhollow.Backend;

/// <summary>Returns the signed-in user of the in-memory school.</summary>
public class UserServiceStub<T>(BackendStub backend, NetworkStub network) : BackendServiceStub(backend, network), IUserService<T>
    where T : IUserInfo
{
    public async Task<T> GetUserInfo(CancellationToken token = default) =>
        await FindUser(token) is T user ? user : throw Refuse(HttpStatusCode.NotFound, "User not found");
}
