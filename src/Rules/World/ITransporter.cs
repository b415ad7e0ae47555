namespace Pawnhollow.Rules;

/// <summary>A component that carries the player's piece to another cell when it stops on a certain one, such as a sledge.</summary>
public interface ITransporter
{
    /// <summary>Returns the cell to which the piece would be carried; null if it would stay where it stopped.</summary>
    Cell? Carry(PieceArrival pieceArrival, Board board);
}
