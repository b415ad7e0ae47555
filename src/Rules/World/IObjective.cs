namespace Pawnhollow.Rules;

/// <summary>A component of something to which the way leads when there is no further board, such as the gate at the end.</summary>
public interface IObjective
{
    /// <summary>Whether the child gets on by stepping there.</summary>
    bool IsObjective(Cell cell);
}
