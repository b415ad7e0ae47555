namespace Pawnhollow.Rules;

/// <summary>
/// A component that can capture the player's piece or send it back. Move markers, hints and moods ask it which cells are dangerous.
/// </summary>
public interface IThreat
{
    /// <summary>Whether a piece that starts this move now would be caught where it stops.</summary>
    bool Threatens(PieceArrival pieceArrival, Board board);
}
