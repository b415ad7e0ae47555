using System.Net;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A client of the school in memory, which knows who asks as the real service does: by the token.</summary>
public abstract class BackendServiceStub(BackendStub backend, NetworkStub network) : IAuthenticable
{
    public IAuthenticator? Authenticator { get; set; }

    protected BackendStub Backend => backend;

    /// <summary>Who asks; null when no user there has this token, which is the id of its user.</summary>
    protected async Task<IUserInfo?> FindUser(CancellationToken token)
    {
        var headers = this.Authenticate();
        await network.Pass(token);
        var id = headers.GetValueOrDefault("Authorization", "").Split(' ')[^1];
        return backend.Users.FirstOrDefault(user => user.Id == id);
    }

    /// <summary>Who asks, if he may: a pupil, or a grown-up.</summary>
    protected async Task<T> GetUser<T>(CancellationToken token) where T : IUserInfo => await FindUser(token) switch
    {
        null => throw Refuse(HttpStatusCode.Unauthorized),
        T user => user,
        _ => throw Refuse(HttpStatusCode.Forbidden),
    };

    protected static BackendException Refuse(HttpStatusCode status, string message = "Emulated") => new(status, message);
}
