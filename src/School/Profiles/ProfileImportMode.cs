namespace Pawnhollow.School;

/// <summary>How the pupils of a class come to a computer.</summary>
public enum ProfileImportMode
{
    /// <summary>One by one: each has a button of its own.</summary>
    Single,

    /// <summary>Together: all who have a tick.</summary>
    Multiple,
}
