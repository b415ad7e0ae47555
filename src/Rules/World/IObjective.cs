namespace Pawnhollow.Rules;

/// <summary>
/// A component of a destination that is no board, such as the gate at the end. Hints lead there when there is no next board.
/// </summary>
public interface IObjective
{
    /// <summary>Whether the player makes progress by stepping on the cell.</summary>
    bool IsObjective(Cell cell);
}
