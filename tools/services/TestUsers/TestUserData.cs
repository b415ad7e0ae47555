namespace Pawnhollow.LocalServices;

/// <summary>All test accounts, with their classes and children.</summary>
public sealed class TestUserData
{
    public List<Person> People { get; init; } = [];

    public List<SchoolClass> Classes { get; init; } = [];

    public List<Child> Children { get; init; } = [];
}
