namespace Pawnhollow.Tests;

/// <summary>Failures of the family's servers.</summary>
public enum FamilyFault
{
    None,
    Down,

    /// <summary>Only the storage with the saves is unavailable.</summary>
    NoStorage,

    /// <summary>The server temporarily returns empty lists of children.</summary>
    NoChildren,

    /// <summary>The server does what it is asked for, but its answer to each change is lost.</summary>
    LostAnswers,
}
