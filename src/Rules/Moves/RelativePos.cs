namespace Pawnhollow.Rules;

/// <summary>One entry of a movement rule, relative to the piece: the direction of a ray, or a single cell.</summary>
public sealed record RelativePos(int X, int Y)
{
    /// <summary>Only free cells count, as for the step of a pawn.</summary>
    public bool OnlyOnFreeCell { get; init; }

    /// <summary>Only cells with an enemy count, as for the capture of a pawn.</summary>
    public bool OnlyIfEnemies { get; init; }

    /// <summary>The cell counts as occupied even if it is empty, and ends the ray. Used to find threatened cells.</summary>
    public bool TreatAsOccupied { get; init; }

    /// <summary>The entry applies only until the piece has moved.</summary>
    public bool FirstMoveOnly { get; init; }

    /// <summary>Maximum length of the ray in steps; 0 or less for any length.</summary>
    public int MaxDirLength { get; init; } = -1;
}
