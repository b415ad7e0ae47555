namespace Pawnhollow;

/// <summary>How much of an item a place of the world has given to the child. Below 0 it is what the child has paid there.</summary>
/// <param name="Place">The name under which the save keeps the state of that place.</param>
public readonly record struct Deal(
    [property: Stored("p")] string Place, [property: Stored("i")] string Item, [property: Stored("a")] int Amount);
