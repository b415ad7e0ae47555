namespace Pawnhollow;

/// <summary>So much of an item has a place of the world given to the child; below 0, so much has the child paid there.</summary>
/// <param name="Place">The name under which the save keeps the state of that place.</param>
public readonly record struct Deal(
    [property: Stored("p")] string Place, [property: Stored("i")] string Item, [property: Stored("a")] int Amount);
