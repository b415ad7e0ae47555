namespace Pawnhollow.Family;

/// <summary>What is kept of a login in the family until the next start. No record: its text form would show the secrets.</summary>
[Stored("SessionData")]
public sealed class StoredLogin
{
    private const string Generated = "auto_";

    /// <summary>Stands for the family as long as no account is signed in.</summary>
    [Stored("defaultUserId")] public string DefaultUserId { get; set; } = "";

    [Stored("token")] public AuthorizationToken Token { get; set; } = new();

    /// <summary>With the ID token beside it, another game of the family gets a token of its own for the same account.</summary>
    [Stored("deviceSecret")] public string DeviceSecret { get; set; } = "";

    [Stored("idToken")] public string IdToken { get; set; } = "";

    [Stored("backendEnvironment")] public BackendEnvironment BackendEnvironment { get; set; }

    /// <summary>How many starts have found a child here.</summary>
    [Stored("sessionCount")] public int StartCount { get; set; }

    [Stored("userData")] public UserData UserData { get; set; } = new();

    /// <summary>Accounts of other games that a parent does not want to use here. He is not asked again.</summary>
    [Stored("declined")] public List<string> Declined { get; set; } = [];

    /// <summary>The last account without a name whose children were sent into that of a parent; empty once the parent is signed in.</summary>
    [Stored("movedFrom")] public string MigratingFrom { get; set; } = "";

    /// <summary>Empty while no account is signed in.</summary>
    public string UserId => UserData.User?.Uuid ?? "";

    /// <summary>Whether the account was made on the spot, and has no name.</summary>
    public bool IsStubUser => UserData.User?.IsStub ?? false;

    /// <summary>Whether the children who are here may already be in the account of a parent who has yet to sign in.</summary>
    public bool AwaitsParentLogin => IsStubUser && MigratingFrom.Length > 0 && MigratingFrom != UserId;

    public void GenerateDefaultUserId() => DefaultUserId = $"{Generated}{Guid.NewGuid()}";

    /// <summary>Whether this id stood for a family while no account was signed in.</summary>
    public static bool IsDefaultUserId(string id) => id.StartsWith(Generated, StringComparison.Ordinal);
}
