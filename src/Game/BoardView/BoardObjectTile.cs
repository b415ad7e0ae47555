namespace Pawnhollow;

/// <summary>A tile that places an object with a picture, such as a marker.</summary>
public record BoardObjectTile(string Name) : BoardTile(Name);
