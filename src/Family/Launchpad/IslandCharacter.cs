namespace Pawnhollow.Family;

/// <summary>A character on the island of a game.</summary>
/// <param name="Drawing">Name of the character's drawing, such as "apps/fox".</param>
/// <param name="X">Position of the feet, from the left edge of the island's drawing.</param>
/// <param name="Y">Position of the feet, from the upper edge.</param>
/// <param name="Size">Scale of the drawing.</param>
public sealed record IslandCharacter(string Drawing, float X, float Y, float Size);
