namespace Pawnhollow.Backend;

/// <summary>Signing in, refreshing or signing out has failed; the cause says why.</summary>
public sealed class LoginAccessException(string message, Exception? inner = null) : Exception(message, inner)
{
    /// <summary>
    /// Whether the login is worth nothing any more, so that the user has to sign in anew. Nothing else signs anybody out.
    /// </summary>
    public bool IsRefused => OAuthException.IsRefusal(InnerException);
}
