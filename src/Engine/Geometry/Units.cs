using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>How the sizes of the world, of a board and of the drawings go together.</summary>
public static class Units
{
    /// <summary>Pixels of a drawing to one unit of the world.</summary>
    public const float PixelsPerUnit = 80;

    /// <summary>The depth of a square in units; it is one unit wide.</summary>
    public const float CellDepth = 0.9f;

    /// <summary>From a drawing, where y grows downwards, to the world, where it grows upwards.</summary>
    public static readonly Matrix3x2 FromDrawing = Matrix3x2.CreateScale(1 / PixelsPerUnit, -1 / PixelsPerUnit);

    /// <summary>The window for which everything is drawn, in pixels. Other sizes are scaled against its short side.</summary>
    public static readonly Vector2 ReferenceSize = new(1280, 720);
}
