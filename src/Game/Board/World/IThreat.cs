namespace Pawnhollow;

/// <summary>On whoever can catch the child's piece or send it back. Flowers, the hand and moods ask it where.</summary>
public interface IThreat
{
    /// <summary>Whether a piece that sets off now and stops on this cell would be caught there.</summary>
    bool Threatens(Cell cell, Board board);
}
