namespace Pawnhollow.Engine;

/// <summary>A tile of a tile set. Its class says what it represents.</summary>
public sealed record MapTile(string Class, MapProperties Properties);
