namespace Pawnhollow.Rules;

/// <summary>A component of an item that lies on a board until the player finds or wins it.</summary>
public interface ICollectible
{
    /// <summary>Whether the player has it already.</summary>
    bool Picked { get; }

    /// <summary>Whether it is the prize of the battle on its board. It can't be picked up before the player wins.</summary>
    bool IsPrize { get; }

    /// <summary>Gives it to the player and removes it from the board.</summary>
    void Pick(Board board);
}
