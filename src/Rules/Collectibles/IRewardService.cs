namespace Pawnhollow.Rules;

/// <summary>Gives the child what the rules promise it, and lays out what there is to find. Each thing has a name, such as "coin".</summary>
public interface IRewardService
{
    /// <summary>Whether something is on its way to the child.</summary>
    bool IsPickingItem { get; }

    /// <summary>Gives one of these to the child. False when the child can't have it.</summary>
    /// <param name="item">What it is.</param>
    /// <param name="giver">Whose record tells that it was given.</param>
    bool Give(string item, GameObject giver);

    /// <summary>Lays one of these on a cell. None when there is no such thing.</summary>
    /// <param name="item">What it is.</param>
    /// <param name="board">On which board it lies.</param>
    /// <param name="cell">Where.</param>
    /// <param name="giver">Whose record tells whether it still lies there.</param>
    ICollectible? Lay(string item, Board board, Cell cell, GameObject giver);
}
