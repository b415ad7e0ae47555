namespace Pawnhollow.Rules;

/// <summary>A component of something in the way. It answers when the child's piece stands beside it and can't go there.</summary>
public interface IBarrier
{
    /// <summary>Whether the piece should stay. Otherwise it comes as near as it can, such as to the place where a door is paid.</summary>
    bool IsClosed { get; }

    /// <summary>Shows the child why. Play does not wait for it.</summary>
    void Refuse();
}
