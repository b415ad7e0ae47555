namespace Pawnhollow.Rules;

/// <summary>Gives rewards to the player and places items on boards. Each item has a name, such as "coin".</summary>
public interface IRewardService
{
    /// <summary>Whether a collected item is still flying to its place on the screen.</summary>
    bool IsPickingItem { get; }

    /// <summary>Gives an item to the player. Returns false if the player can't have it.</summary>
    /// <param name="item">Name of the item.</param>
    /// <param name="giver">The object whose saved data records that the item was given.</param>
    bool Give(string item, GameObject giver);

    /// <summary>Places an item on a cell. Returns null if there is no item of that name.</summary>
    /// <param name="item">Name of the item.</param>
    /// <param name="giver">The object whose saved data records whether the item still lies there.</param>
    ICollectible? Lay(string item, Board board, Cell cell, GameObject giver);
}
