namespace Pawnhollow;

/// <summary>The amount of an item that a source has given to the player; negative if the player has paid it there.</summary>
/// <param name="SourceId">The save ID of the source.</param>
public readonly record struct LedgerEntry(
    [property: Stored("p")] string SourceId, [property: Stored("i")] string Item, [property: Stored("a")] int Amount);
