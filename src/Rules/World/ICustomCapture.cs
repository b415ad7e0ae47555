namespace Pawnhollow.Rules;

/// <summary>A component of a piece that captures the player's piece in its own way, such as with a pinch, and then releases it.</summary>
public interface ICustomCapture
{
    /// <summary>
    /// Plays the capture. At its end, the captured piece must stand on <paramref name="from"/>, and the attacker on the cell where
    /// it stood before its turn.
    /// </summary>
    Task Catch(BoardPiece caught, Cell from);
}
