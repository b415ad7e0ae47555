namespace Pawnhollow.Rules;

/// <summary>A component of something to which the way leads when there is no further board, such as the gate at the end.</summary>
public interface IWayOn
{
    /// <summary>Whether the child gets on by stepping there.</summary>
    bool LeadsOn(Cell cell);
}
