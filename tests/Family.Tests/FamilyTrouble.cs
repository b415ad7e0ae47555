namespace Pawnhollow.Tests;

/// <summary>What can go wrong at the servers of the family.</summary>
public enum FamilyTrouble
{
    None,
    Down,

    /// <summary>Only what the children have found can't be reached.</summary>
    NoStorage,

    /// <summary>For a minute nobody has any children.</summary>
    NoChildren,
}
