namespace Pawnhollow.Rules;

/// <summary>A component of something that lies on a board until the child finds it or wins it.</summary>
public interface ICollectible
{
    /// <summary>Whether the child has it already.</summary>
    bool Picked { get; }

    /// <summary>Whether it belongs to the winner of the battle on its board, and can't be taken before.</summary>
    bool IsPrize { get; }

    /// <summary>Gives it to the child and takes it off the board.</summary>
    void Pick(Board board);
}
