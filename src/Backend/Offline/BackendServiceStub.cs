using System.Net;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Base class for clients of the in-memory school. Identifies the user by the token, as the real service does.</summary>
public abstract class BackendServiceStub(BackendStub backend, NetworkStub network) : IAuthenticable
{
    public IAuthenticator? Authenticator { get; set; }

    protected BackendStub Backend => backend;

    /// <summary>Returns the user with the token of the request, or null. In this stub the token is the user's id.</summary>
    protected async Task<IUserInfo?> FindUser(CancellationToken token)
    {
        var headers = this.Authenticate();
        await network.Pass(token);
        var id = headers.GetValueOrDefault("Authorization", "").Split(' ')[^1];
        return backend.Users.FirstOrDefault(user => user.Id == id);
    }

    /// <summary>
    /// Returns the user with the token of the request. Throws if there is none, or if it is no <typeparamref name="T"/>: some requests are
    /// for teachers only, others for pupils only.
    /// </summary>
    protected async Task<T> GetUser<T>(CancellationToken token) where T : IUserInfo => await FindUser(token) switch
    {
        null => throw Refuse(HttpStatusCode.Unauthorized),
        T user => user,
        _ => throw Refuse(HttpStatusCode.Forbidden),
    };

    protected static BackendException Refuse(HttpStatusCode status, string message = "Emulated") => new(status, message);
}
