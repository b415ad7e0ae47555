namespace Pawnhollow.LocalServices;

/// <summary>The people of the town, their classes, and the children of the families.</summary>
public sealed class TestUserData
{
    public List<Person> People { get; init; } = [];

    public List<SchoolClass> Classes { get; init; } = [];

    public List<Child> Children { get; init; } = [];
}
