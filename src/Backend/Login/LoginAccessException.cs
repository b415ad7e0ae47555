using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Signing in, refreshing or signing out has failed; the cause says why.</summary>
public sealed class LoginAccessException(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>
    /// Whether the login of the user who is signed in is worth nothing any more, so that he has to sign in anew. Nothing else signs him out,
    /// least of all a failed login of another user.
    /// </summary>
    public bool IsRefused { get; init; }
}
