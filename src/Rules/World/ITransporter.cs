namespace Pawnhollow.Rules;

/// <summary>A component of something that brings the child's piece elsewhere when it stops on some cell, such as a sledge.</summary>
public interface ITransporter
{
    /// <summary>Where the piece finds itself then; none when nothing happens to it there.</summary>
    Cell? Carry(PieceArrival pieceArrival, Board board);
}
