namespace Pawnhollow.Family;

/// <summary>An animated part of an island, such as the sails of a mill.</summary>
/// <param name="Name">Name of its group in the drawing.</param>
/// <param name="X">Pivot, from the left edge of the island's drawing.</param>
/// <param name="Y">Pivot, from the upper edge.</param>
/// <param name="Moves">Creates the component that animates the part.</param>
public sealed record IslandPart(string Name, float X, float Y, Func<Component> Moves);
