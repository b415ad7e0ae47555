namespace Pawnhollow;

/// <summary>How much of an item a place of the world has given to the child. Below 0 it is what the child has paid there.</summary>
/// <param name="SourceId">The name under which the save keeps the state of that place.</param>
public readonly record struct LedgerEntry(
    [property: Stored("p")] string SourceId, [property: Stored("i")] string Item, [property: Stored("a")] int Amount);
