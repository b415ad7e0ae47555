namespace Pawnhollow.Family;

/// <summary>
/// The signed-in account with its secrets, and what is known of earlier logins and launches, as <see cref="LoginStore"/> stores them. Not a
/// record, because <c>ToString</c> would reveal the secrets.
/// </summary>
[Stored("SessionData")]
public sealed class StoredLogin
{
    /// <summary>Generated user id of the milestones that wait until their profile has an account. Each logout creates a new one.</summary>
    [Stored("defaultUserId")] public string DefaultUserId { get; set; } = $"auto_{Guid.NewGuid()}";

    [Stored("token")] public AuthorizationToken Token { get; set; } = new();

    /// <summary>Together with the ID token, it lets another game of the family get its own token for the same account.</summary>
    [Stored("deviceSecret")] public string DeviceSecret { get; set; } = "";

    [Stored("idToken")] public string IdToken { get; set; } = "";

    /// <summary>Number of launches with at least one profile.</summary>
    [Stored("sessionCount")] public int StartCount { get; set; }

    [Stored("userData")] public UserData UserData { get; set; } = new();

    /// <summary>Shared accounts that a parent has declined or signed out of here. A launch does not offer them again.</summary>
    [Stored("declined")] public List<string> Declined { get; set; } = [];

    /// <summary>Id of the signed-in account; empty if there is none.</summary>
    public string UserId => UserData.User?.Uuid ?? "";

    /// <summary>Name by which a parent knows the account: its email address, or else its user name.</summary>
    public string AccountName => UserData.User is not { } user ? "" : user.Email.Length > 0 ? user.Email : user.UserName;

    /// <summary>Whether the account is anonymous.</summary>
    public bool IsStubUser => UserData.User?.IsStub ?? false;
}
