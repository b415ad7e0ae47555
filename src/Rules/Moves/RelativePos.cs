namespace Pawnhollow.Rules;

/// <summary>One entry of a movement rule: a direction of a ray, or a single cell, seen from the piece.</summary>
public sealed record RelativePos(int X, int Y)
{
    /// <summary>Only cells that are free count: a pawn's step.</summary>
    public bool OnlyOnFreeCell { get; init; }

    /// <summary>Only cells with an enemy count: a pawn's capture.</summary>
    public bool OnlyIfEnemies { get; init; }

    /// <summary>The cell counts as taken even if it is empty, and ends the ray: for maps of what is threatened.</summary>
    public bool TreatAsOccupied { get; init; }

    /// <summary>Only until the piece has moved.</summary>
    public bool FirstMoveOnly { get; init; }

    /// <summary>The longest way in steps; 0 or less for any.</summary>
    public int MaxDirLength { get; init; } = -1;
}
