namespace Pawnhollow.Backend;

/// <summary>The services that all games of the family share. None of the addresses ends with a slash.</summary>
public sealed class FamilyAddresses
{
    /// <summary>Which of the family's worlds these addresses lead to: "production", or one in which things are tried.</summary>
    [Stored("environment")] public string Environment { get; init; } = "production";

    [Stored("login")] public OAuthSettings Login { get; init; } = new();

    /// <summary>The accounts, also those that have no name yet.</summary>
    [Stored("users")] public string Users { get; init; } = "";

    /// <summary>The account that is signed in.</summary>
    [Stored("account")] public string Account { get; init; } = "";

    /// <summary>Tells whether a name is free.</summary>
    [Stored("usernameAvailable")] public string UsernameAvailable { get; init; } = "";

    /// <summary>The children of each account.</summary>
    [Stored("children")] public string Children { get; init; } = "";

    /// <summary>Keeps what the children have reached.</summary>
    [Stored("storage")] public string Storage { get; init; } = "";

    /// <summary>What can be changed without a new release.</summary>
    [Stored("configuration")] public string Configuration { get; init; } = "";

    /// <summary>Takes the moments that matter in the life of an account.</summary>
    [Stored("milestones")] public string Milestones { get; init; } = "";

    /// <summary>Pictures, music and animations. The name of the file follows directly.</summary>
    [Stored("files")] public string Files { get; init; } = "";

    [Stored("pages")] public FamilyPages Pages { get; init; } = new();
}
