namespace Pawnhollow.LocalServices;

/// <summary>Somebody who can sign in.</summary>
public sealed class Person
{
    /// <summary>Without capitals, since some clients read ids in small letters.</summary>
    public required string Id { get; init; }

    public required Role Role { get; init; }

    /// <summary>The whole name of a grown-up, or what a pupil is called.</summary>
    public required string Name { get; set; }

    public string FirstName => Name.Split(' ')[0];

    public string LastName => Name[FirstName.Length..].Trim();

    public string Email => $"{FirstName.ToLowerInvariant()}@{(Role == Role.Teacher ? "school" : "home")}.test";
}
