using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Proves who asks, or fails before a request leaves that can't.</summary>
public static class AuthenticatorUtility
{
    /// <summary>The headers of a request that prove who asks. Fails when no user is signed in.</summary>
    public static Dictionary<string, string> Authenticate(this IAuthenticable service)
    {
        var authenticator = service.Authenticator ?? throw new CannotAuthenticateException("Authenticator is null");
        if (!authenticator.CanAuthenticate) throw new CannotAuthenticateException("Authentication is not ready");
        var headers = new Dictionary<string, string>();
        authenticator.AuthenticateRequestHeaders(headers);
        return headers;
    }
}
