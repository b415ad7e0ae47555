/*
 * Carries Matrix3x2 transforms over to Skia and measures how they change sizes and boxes.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Conversions of transforms for drawing.</summary>
public static class MatrixExtensions
{
    /// <summary>
    /// Matrix3x2 transforms row vectors and Skia column vectors, so M21 becomes SkewX and M12
    /// becomes SkewY.
    /// </summary>
    public static SKMatrix ToSkia(this in Matrix3x2 matrix) =>
        new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);

    extension(in SKMatrix matrix)
    {
        /// <summary>The average scale factor of the matrix.</summary>
        public float Size => MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
    }

    /// <summary>Returns the axis-aligned bounds of a transformed rectangle.</summary>
    public static SKRect Around(this in Matrix3x2 matrix, SKRect rectangle)
    {
        // Moves the centre, then adds up absolute half extents, so no corners are compared: a 4 by
        // 2 box turned by 90 degrees becomes 2 by 4.
        var x = rectangle.MidX * matrix.M11 + rectangle.MidY * matrix.M21 + matrix.M31;
        var y = rectangle.MidX * matrix.M12 + rectangle.MidY * matrix.M22 + matrix.M32;
        var width = (MathF.Abs(matrix.M11) * rectangle.Width + MathF.Abs(matrix.M21) * rectangle.Height) / 2;
        var height = (MathF.Abs(matrix.M12) * rectangle.Width + MathF.Abs(matrix.M22) * rectangle.Height) / 2;
        return new SKRect(x - width, y - height, x + width, y + height);
    }
}
