namespace Pawnhollow;

/// <summary>The button of one kind of piece in the chess-piece menu.</summary>
public class ChessPieceView : Component
{
    public string PieceId { get; init; } = "";
}
