using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Conversion between world units, grid cells and the pixels of drawings.</summary>
public static class Units
{
    /// <summary>Drawing pixels per world unit.</summary>
    public const float PixelsPerUnit = 80;

    /// <summary>Depth of a cell in world units. Its width is 1.</summary>
    public const float CellDepth = 0.9f;

    /// <summary>Converts drawing coordinates (y down) to world coordinates (y up).</summary>
    public static readonly Matrix3x2 FromDrawing = Matrix3x2.CreateScale(1 / PixelsPerUnit, -1 / PixelsPerUnit);

    /// <summary>Window size in pixels for which everything is designed. Other sizes are scaled relative to the short side.</summary>
    public static readonly Vector2 ReferenceSize = new(1280, 720);
}
