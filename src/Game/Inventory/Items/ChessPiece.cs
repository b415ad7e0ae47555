namespace Pawnhollow;

/// <summary>A kind of chess piece that can fight for the child.</summary>
public sealed class ChessPiece(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>Its place among the pieces.</summary>
    public int Order { get; init; }

    /// <summary>The letter of the piece, such as "r".</summary>
    public required string Id { get; init; }

    /// <summary>The puppet by which it is shown, such as "pieces/rook".</summary>
    public required string RendererTemplate { get; init; }
}
