namespace Pawnhollow.Rules;

/// <summary>A component of something that can catch the child's piece or send it back. Flowers, the hand and moods ask it where.</summary>
public interface IThreat
{
    /// <summary>Whether a piece that sets off now and stops there would be caught.</summary>
    bool Threatens(PieceArrival pieceArrival, Board board);
}
