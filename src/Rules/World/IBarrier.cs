namespace Pawnhollow.Rules;

/// <summary>
/// A component of an obstacle. It responds when the player touches it while the piece stands next to it and can't go there.
/// </summary>
public interface IBarrier
{
    /// <summary>
    /// Whether the piece should stay where it is. If false, it moves as near as it can, such as to the cell where a door is paid for.
    /// </summary>
    bool IsClosed { get; }

    /// <summary>Shows the player why the piece can't pass. The game does not wait for it.</summary>
    void Refuse();
}
