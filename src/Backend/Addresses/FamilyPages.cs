namespace Pawnhollow.Backend;

/// <summary>Web pages for users with a family account, opened in the browser.</summary>
public sealed record FamilyPages
{
    /// <summary>Already has a query string; append more parameters with "&amp;".</summary>
    [Stored("login")] public string Login { get; init; } = "";

    [Stored("signup")] public string Signup { get; init; } = "";

    [Stored("deleteAccount")] public string DeleteAccount { get; init; } = "";

    [Stored("privacy")] public string Privacy { get; init; } = "";

    [Stored("terms")] public string Terms { get; init; } = "";

    [Stored("help")] public string Help { get; init; } = "";

    [Stored("store")] public string Store { get; init; } = "";

    [Stored("ratings")] public string Ratings { get; init; } = "";
}
