namespace Pawnhollow.Family;

/// <summary>A part of an island that moves, such as the sails of a mill.</summary>
/// <param name="Name">Its group in the drawing.</param>
/// <param name="X">The pin on which it turns, to the right on the drawing of the island.</param>
/// <param name="Y">The same, downwards.</param>
/// <param name="Moves">Makes what moves it.</param>
public sealed record IslandPart(string Name, float X, float Y, Func<Component> Moves);
