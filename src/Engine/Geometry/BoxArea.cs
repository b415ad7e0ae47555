/*
 * Tests points against a fixed rectangle whose Top is the smaller y, edges included.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

internal sealed class BoxArea(SKRect box) : Area
{
    public override SKRect Bounds => box;

    public override bool Contains(Vector2 point) =>
        point.X >= box.Left && point.X <= box.Right && point.Y >= box.Top && point.Y <= box.Bottom;
}
