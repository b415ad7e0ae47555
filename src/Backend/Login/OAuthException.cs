using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Signing in, or going on with it, has failed.</summary>
public sealed class OAuthException(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>What the server calls the reason; empty when it did not say one, or when no server answered.</summary>
    public string Error { get; init; } = "";

    /// <summary>The number by which the games of the family tell refusals apart; mostly 0.</summary>
    public int ErrorCode { get; init; }

    /// <summary>
    /// Whether the server at which people sign in has said that this login is worth nothing any more. Only then may a user be signed
    /// out: a server that is slow, busy or broken says nothing about the user.
    /// </summary>
    public bool IsRefused => Error == "invalid_grant";

    /// <summary>Whether a failure goes back to such a refusal.</summary>
    public static bool IsRefusal(Exception? failure)
    {
        for (; failure is not null; failure = failure.InnerException)
        {
            if (failure is OAuthException { IsRefused: true }) return true;
        }
        return false;
    }
}
