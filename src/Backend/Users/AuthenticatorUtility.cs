using Pawnhollow.Core;

namespace Pawnhollow.Backend;

public static class AuthenticatorUtility
{
    /// <summary>
    /// Returns the authentication headers for a request. Throws a <see cref="CannotAuthenticateException"/> if no user is signed in, so
    /// nothing is sent.
    /// </summary>
    public static Dictionary<string, string> Authenticate(this IAuthenticable service)
    {
        var authenticator = service.Authenticator ?? throw new CannotAuthenticateException("The service has no authenticator.");
        if (!authenticator.CanAuthenticate) throw new CannotAuthenticateException("No user is signed in.");
        var headers = new Dictionary<string, string>();
        authenticator.AuthenticateRequestHeaders(headers);
        return headers;
    }
}
