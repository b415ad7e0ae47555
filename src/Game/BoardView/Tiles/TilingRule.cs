namespace Pawnhollow;

/// <summary>
/// Says which picture a tile shows when the tiles around it are so. The pattern has eight signs, for the upper left neighbour,
/// the one above, and so on row by row: "+" wants the same tile there, "-" anything else, "." does not care.
/// </summary>
/// <param name="Pattern">With spaces between the rows, if you like: "... +.+ ...".</param>
/// <param name="Pictures">One picture, or those among which chance or time chooses.</param>
public sealed record TilingRule(string Pattern, params string[] Pictures)
{
    private readonly string signs = Pattern.Replace(" ", "");

    /// <summary>How the pattern may be turned to fit; the picture turns with it.</summary>
    public enum TransformMode
    {
        Fixed,
        Rotated,
        MirrorX,
        MirrorY,
    }

    /// <summary>Which of its pictures is seen.</summary>
    public enum PictureSelection
    {
        First,
        Random,
        Animation,
    }

    public TransformMode Transform { get; init; }

    public PictureSelection Output { get; init; }

    /// <summary>How a picture chosen by chance is turned by chance.</summary>
    public TransformMode RandomTransform { get; init; }

    /// <summary>Pictures a second.</summary>
    public float AnimationSpeed { get; init; } = 1;

    /// <summary>How fast chance changes from cell to cell.</summary>
    public float NoiseScale { get; init; } = 0.5f;

    /// <summary>How the picture has to lie when the rule holds at a cell; null when it doesn't.</summary>
    /// <param name="isSame">Whether the same tile lies on a neighbour.</param>
    internal TileTransform? Match(Func<Cell, bool> isSame)
    {
        if (Holds(isSame, offset => offset)) return default(TileTransform);
        switch (Transform)
        {
            case TransformMode.Rotated:
                foreach (var degrees in (int[])[90, 180, 270])
                {
                    if (Holds(isSame, offset => NeighbourOffsets.Turn(offset, degrees))) return new TileTransform(-degrees, false, false);
                }
                return null;
            case TransformMode.MirrorX when Holds(isSame, offset => new(-offset.X, offset.Y)):
                return new TileTransform(0, true, false);
            case TransformMode.MirrorY when Holds(isSame, offset => new(offset.X, -offset.Y)):
                return new TileTransform(0, false, true);
            default:
                return null;
        }
    }

    /// <summary>The picture for a cell: the same one every time.</summary>
    internal string PictureAt(Cell cell, double time) => Output switch
    {
        PictureSelection.Random => Pictures[Math.Clamp((int)MathF.Floor(NoiseAt(cell, 100000) * Pictures.Length), 0, Pictures.Length - 1)],
        PictureSelection.Animation => Pictures[(int)(time * AnimationSpeed) % Pictures.Length],
        _ => Pictures[0],
    };

    /// <summary>Turns a picture that was chosen by chance.</summary>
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

    private bool Holds(Func<Cell, bool> isSame, Func<Cell, Cell> turn)
    {
        foreach (var offset in NeighbourOffsets.Around)
        {
            var wanted = signs[NeighbourOffsets.IndexOf(turn(offset))];
            if (wanted != '.' && wanted == '+' != isSame(offset)) return false;
        }
        return true;
    }

    private float NoiseAt(Cell cell, float offset) => Noise.At((cell.X + offset) * NoiseScale, (cell.Y + offset) * NoiseScale);

    /// <summary>How a picture lies on its square.</summary>
    internal readonly record struct TileTransform(float Turn, bool MirroredX, bool MirroredY);
}
