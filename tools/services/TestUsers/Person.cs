namespace Pawnhollow.LocalServices;

/// <summary>An account that can sign in.</summary>
public sealed class Person
{
    /// <summary>ID of the account. Must be lower case, because some clients convert IDs to lower case.</summary>
    public required string Id { get; init; }

    public required Role Role { get; init; }

    /// <summary>Full name of an adult, or the display name of a pupil.</summary>
    public required string Name { get; set; }

    public string FirstName => Name.Split(' ')[0];

    public string LastName => Name[FirstName.Length..].Trim();

    public string Email => $"{FirstName.ToLowerInvariant()}@{(Role == Role.Teacher ? "school" : "home")}.test";
}
