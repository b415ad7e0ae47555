using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A login, token refresh or logout failed; see the inner exception.</summary>
public sealed class LoginAccessException(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>
    /// Whether the server has rejected the login of the current user, who must sign in again. Only this may sign a user out, never the
    /// failed login of another user.
    /// </summary>
    public bool IsRefused { get; init; }
}
