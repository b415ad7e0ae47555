using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Stops a request that could not say who asks.</summary>
public static class AuthenticatorUtility
{
    /// <summary>The headers that say it.</summary>
    public static Dictionary<string, string> Authenticate(this IAuthenticable service)
    {
        var authenticator = service.Authenticator ?? throw new CannotAuthenticateException("Authenticator is null");
        if (!authenticator.CanAuthenticate) throw new CannotAuthenticateException("Authentication is not ready");
        var headers = new Dictionary<string, string>();
        authenticator.AuthenticateRequestHeaders(headers);
        return headers;
    }
}
