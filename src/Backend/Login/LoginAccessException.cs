using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Signing in, refreshing or signing out has failed; the cause says why.</summary>
public sealed class LoginAccessException(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>
    /// Whether the login of whoever is signed in is worth nothing any more, so that he has to sign in anew. Nothing else signs anybody
    /// out, least of all somebody else who could not sign in.
    /// </summary>
    public bool IsRefused { get; init; }
}
