namespace Pawnhollow.Family;

/// <summary>How a user signs in, in the words of analytics.</summary>
/// <param name="Action">Whether an existing account is used or a new one created.</param>
/// <param name="Source">Where the token comes from.</param>
public sealed record LoginMethod(string Action, string Source)
{
    private const string LogIn = "Log In";
    private const string Create = "Create Account";

    public static LoginMethod Browser { get; } = new(LogIn, nameof(Browser));

    /// <summary>Creates an account on a page in the browser.</summary>
    public static LoginMethod SignUp { get; } = new(Create, nameof(Browser));

    public static LoginMethod SharedLogin { get; } = new(LogIn, "Shared Log In");

    public static LoginMethod StubUser { get; } = new(Create, "Create Stub User");

    /// <summary>
    /// The method from the moment there is a token. After creating an account on a page, the game logs in with it as with any other.
    /// </summary>
    public LoginMethod WithToken => this == SignUp ? Browser : this;
}
