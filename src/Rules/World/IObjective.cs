namespace Pawnhollow.Rules;

/// <summary>
/// A component of a goal other than the next board, such as a bell, a guard or the gate at the end. Hints lead there as they lead to the
/// next board.
/// </summary>
public interface IObjective
{
    /// <summary>Whether the player makes progress by stepping on the cell.</summary>
    bool IsObjective(Cell cell);
}
