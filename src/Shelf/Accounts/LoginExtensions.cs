namespace Pawnhollow.Shelf;

public static class LoginExtensions
{
    /// <summary>Returns whether a user is signed in with a token that services still accept.</summary>
    public static bool LoggedInAndSessionNotExpired(this ILoginAccessController login) => login is { LoggedIn: true, TokenExpired: false };
}
