namespace Pawnhollow.Rules;

/// <summary>A type of pieces, such as chess pieces, animals or interactive objects.</summary>
/// <param name="UpdateOrder">Pieces with a higher value take their turn first.</param>
public sealed record BoardPieceType(string Name, int UpdateOrder = 0)
{
    /// <summary>Pieces that play chess: they can be captured, give check and count in a battle.</summary>
    public static readonly BoardPieceType Chess = new("ChessPieceType");

    /// <summary>Objects on the board that react to pieces: coins, spikes, doors, promotion cells.</summary>
    public static readonly BoardPieceType Interactive = new("InteractivePieceType");
}
