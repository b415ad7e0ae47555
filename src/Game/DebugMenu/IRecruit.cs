namespace Pawnhollow;

/// <summary>Marks a piece on a board that joins the player when they meet.</summary>
public interface IRecruit
{
    /// <summary>The piece as an item of the inventory.</summary>
    Item RecruitItem { get; }
}
