namespace Pawnhollow;

/// <summary>An object of a board with a single picture: that of its tile.</summary>
public class BoardSpriteRenderer : BoardObjectRenderer
{
    public BoardObjectTile? Tile { get; set; }
}
