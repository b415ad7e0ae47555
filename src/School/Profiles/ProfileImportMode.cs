namespace Pawnhollow.School;

/// <summary>How a teacher imports the pupils of a class.</summary>
public enum ProfileImportMode
{
    /// <summary>One by one, each with its own button.</summary>
    Single,

    /// <summary>All ticked pupils together.</summary>
    Multiple,
}
