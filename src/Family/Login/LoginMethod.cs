namespace Pawnhollow.Family;

/// <summary>Says for analytics how a parent has come to an account.</summary>
/// <param name="Action">Whether the account was there before.</param>
/// <param name="Source">Where its token has come from.</param>
public sealed record LoginMethod(string Action, string Source)
{
    private const string LogIn = "Log In";
    private const string Create = "Create Account";

    public static LoginMethod Browser { get; } = new(LogIn, nameof(Browser));

    /// <summary>By a page on which a new account is made.</summary>
    public static LoginMethod SignUp { get; } = new(Create, nameof(Browser));

    public static LoginMethod SharedLogin { get; } = new(LogIn, "Shared Log In");

    public static LoginMethod StubUser { get; } = new(Create, "Create Stub User");

    /// <summary>The way from here on, once there is a token: who has made an account on a page logs in with it like anybody else.</summary>
    public LoginMethod WithToken => this == SignUp ? Browser : this;
}
