namespace Pawnhollow.Rules;

/// <summary>How the outer edge of a board is drawn.</summary>
public enum BoardEdge
{
    /// <summary>The land ends in water.</summary>
    Shore,

    /// <summary>The land rises high above its surroundings.</summary>
    Cliff,

    /// <summary>The board lies on other land, like a thick slab.</summary>
    Front,
}
