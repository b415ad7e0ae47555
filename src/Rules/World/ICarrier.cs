namespace Pawnhollow.Rules;

/// <summary>On all that bring the child's piece elsewhere when it stops on some cell, such as across the water.</summary>
public interface ICarrier
{
    /// <summary>Where the piece finds itself then; none when nothing happens to it there.</summary>
    Cell? Carry(Visit visit, Board board);
}
