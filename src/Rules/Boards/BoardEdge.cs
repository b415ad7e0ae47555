namespace Pawnhollow.Rules;

/// <summary>How the land of a board ends.</summary>
public enum BoardEdge
{
    /// <summary>In water.</summary>
    Shore,

    /// <summary>High above other land.</summary>
    Cliff,

    /// <summary>On other land, like a thick sheet that was laid there.</summary>
    Front,
}
