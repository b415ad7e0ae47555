using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>An OAuth request or the login page failed.</summary>
public sealed class OAuthException(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>OAuth error code of the server, such as "invalid_grant"; empty if it sent none or did not answer.</summary>
    public string Error { get; init; } = "";

    /// <summary>Additional error number of the login server for family accounts; usually 0.</summary>
    public int ErrorCode { get; init; }

    /// <summary>Whether the user has left the login page without signing in. Then nothing is broken.</summary>
    public bool IsAbandoned { get; init; }

    /// <summary>
    /// Whether the authorization server has rejected the login for good. Only then may the user be signed out: a slow, busy or broken
    /// server proves nothing about the login.
    /// </summary>
    public bool IsRefused => Error == "invalid_grant";

    /// <summary>Whether <see cref="IsRefused"/> is true for <paramref name="failure"/> or one of its inner exceptions.</summary>
    public static bool IsRefusal(Exception? failure)
    {
        for (; failure is not null; failure = failure.InnerException)
        {
            if (failure is OAuthException { IsRefused: true }) return true;
        }
        return false;
    }
}
