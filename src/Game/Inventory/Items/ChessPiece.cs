namespace Pawnhollow;

/// <summary>A type of chess piece that the player can own.</summary>
public sealed class ChessPiece(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>The letter of the piece type, such as "r".</summary>
    public required string Id { get; init; }

    /// <summary>Name of the puppet, such as "pieces/rook".</summary>
    public required string RendererTemplate { get; init; }
}
