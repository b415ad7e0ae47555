namespace Pawnhollow.Family;

/// <summary>Who lives on the island of a game.</summary>
/// <param name="Drawing">The puppet, such as "apps/fox".</param>
/// <param name="X">Where the feet stand, to the right on the drawing of the island.</param>
/// <param name="Y">The same, downwards.</param>
/// <param name="Size">How large it is beside its drawing.</param>
public sealed record IslandFriend(string Drawing, float X, float Y, float Size);
