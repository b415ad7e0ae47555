namespace Pawnhollow.Rules;

/// <summary>A kind of piece, such as chess pieces, animals, or things that react.</summary>
/// <param name="UpdateOrder">Those with a higher one take their turn first.</param>
public sealed record BoardPieceType(string Name, int UpdateOrder = 0)
{
    /// <summary>The pieces that play chess: they are taken, give check and are counted in a battle.</summary>
    public static readonly BoardPieceType Chess = new("ChessPieceType");

    /// <summary>Things on the board that react to the pieces: coins, spikes, doors, promotion squares.</summary>
    public static readonly BoardPieceType Interactive = new("InteractivePieceType");
}
