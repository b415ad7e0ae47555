namespace Pawnhollow;

/// <summary>
/// Chooses the picture of a tile by its eight neighbours. The pattern has one character for each, row by row from the upper left: "+"
/// requires the same tile, "-" a different one, "." accepts any.
/// </summary>
/// <param name="Pattern">Eight characters; spaces between the rows are allowed: "... +.+ ...".</param>
/// <param name="Pictures">One picture, or several for <see cref="Output"/> to choose from.</param>
public sealed record TilingRule(string Pattern, params string[] Pictures)
{
    private readonly string signs = Pattern.Replace(" ", "");

    /// <summary>How the pattern may be transformed to match. The picture is transformed with it.</summary>
    public enum TransformMode
    {
        Fixed,
        Rotated,
        MirrorX,
        MirrorY,
    }

    /// <summary>How one of the pictures is chosen.</summary>
    public enum PictureSelection
    {
        First,
        Random,
        Animation,
    }

    public TransformMode Transform { get; init; }

    public PictureSelection Output { get; init; }

    /// <summary>Random transformation of a randomly chosen picture.</summary>
    public TransformMode RandomTransform { get; init; }

    /// <summary>Pictures per second.</summary>
    public float AnimationSpeed { get; init; } = 1;

    /// <summary>Scale of the noise: smaller values make neighbouring cells more alike.</summary>
    public float NoiseScale { get; init; } = 0.5f;

    /// <summary>Returns the transformation of the picture if the rule matches, else null.</summary>
    /// <param name="isSame">Returns whether the neighbour at this offset has the same tile.</param>
    internal TileTransform? Match(Func<Cell, bool> isSame)
    {
        if (Matches(isSame, offset => offset)) return default(TileTransform);
        switch (Transform)
        {
            case TransformMode.Rotated:
                foreach (var degrees in (int[])[90, 180, 270])
                {
                    if (Matches(isSame, offset => NeighbourOffsets.Turn(offset, degrees))) return new TileTransform(-degrees, false, false);
                }
                return null;
            case TransformMode.MirrorX when Matches(isSame, offset => new(-offset.X, offset.Y)):
                return new TileTransform(0, true, false);
            case TransformMode.MirrorY when Matches(isSame, offset => new(offset.X, -offset.Y)):
                return new TileTransform(0, false, true);
            default:
                return null;
        }
    }

    /// <summary>Returns the picture for a cell. A random choice is always the same for a cell.</summary>
    internal string PictureAt(Cell cell, double time) => Output switch
    {
        PictureSelection.Random => Pictures[Math.Clamp((int)MathF.Floor(NoiseAt(cell, 100000) * Pictures.Length), 0, Pictures.Length - 1)],
        PictureSelection.Animation => Pictures[(int)(time * AnimationSpeed) % Pictures.Length],
        _ => Pictures[0],
    };

    /// <summary>Applies <see cref="RandomTransform"/> to a randomly chosen picture.</summary>
    internal TileTransform Shuffle(Cell cell, TileTransform tileTransform)
    {
        if (Output != PictureSelection.Random || RandomTransform == TransformMode.Fixed) return tileTransform;
        var chance = NoiseAt(cell, 200000);
        return RandomTransform switch
        {
            TransformMode.MirrorX => tileTransform with { MirroredX = tileTransform.MirroredX != chance >= 0.5f },
            TransformMode.MirrorY => tileTransform with { MirroredY = tileTransform.MirroredY != chance >= 0.5f },
            _ => new TileTransform(-90 * Math.Clamp((int)MathF.Floor(chance * 4), 0, 3), false, false),
        };
    }

    private bool Matches(Func<Cell, bool> isSame, Func<Cell, Cell> turn)
    {
        foreach (var offset in NeighbourOffsets.Around)
        {
            var wanted = signs[NeighbourOffsets.IndexOf(turn(offset))];
            if (wanted != '.' && wanted == '+' != isSame(offset)) return false;
        }
        return true;
    }

    private float NoiseAt(Cell cell, float offset) => Noise.At((cell.X + offset) * NoiseScale, (cell.Y + offset) * NoiseScale);

    /// <summary>Rotation and mirroring of a picture on its cell.</summary>
    internal readonly record struct TileTransform(float Turn, bool MirroredX, bool MirroredY);
}
