/*
 * Measures and places elements side by side. Both steps take their widths from Widths first,
 * because an element's height can depend on its width.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Arranges its elements from left to right. Stretched elements share the remaining width.</summary>
public sealed class Row(float gap = 16, string? name = null) : Layout(gap, name)
{
    private float Gaps => Gap * Math.Max(Placed.Count - 1, 0);

    protected override Vector2 Measure(float? width)
    {
        var widths = Widths(width);
        var height = 0f;
        for (var i = 0; i < Placed.Count; i++) height = Math.Max(height, Placed[i].PreferredSize(widths[i]).Y);
        return new Vector2(widths.Sum() + Gaps + Padding.Left + Padding.Right, height + Padding.Top + Padding.Bottom);
    }

    protected override void Place(Vector2 size, SKRect padding)
    {
        var widths = Widths(size.X);
        var room = size.Y - padding.Top - padding.Bottom;
        var x = padding.Left + (size.X - padding.Left - padding.Right - widths.Sum() - Gaps) * Align.X;
        for (var i = 0; i < Placed.Count; i++)
        {
            var height = Placed[i].FillsY ? room : Placed[i].PreferredSize(widths[i]).Y;
            // Align.Y counts upwards but y downwards: 1 puts the element at the top, 0 at the
            // bottom.
            Placed[i].Arrange(SKRect.Create(x, padding.Top + (room - height) * (1 - Align.Y), widths[i], height));
            x += widths[i] + Gap;
        }
    }

    private float[] Widths(float? width)
    {
        // Without a given width there is nothing to share, so stretched elements count with their
        // preferred width.
        var widths = Placed.Select(element => element.FillsX && width is not null ? 0 : element.PreferredSize(null).X).ToArray();
        var filling = Placed.Count(element => element.FillsX);
        if (width is null || filling == 0) return widths;
        // With width 300, gap 16, no padding, one fixed element of 100 and two stretched ones, the
        // share is (300 - 32 - 100) / 2 = 84.
        var share = Math.Max(0, width.Value - Padding.Left - Padding.Right - Gaps - widths.Sum()) / filling;
        for (var i = 0; i < widths.Length; i++)
        {
            if (Placed[i].FillsX) widths[i] = share;
        }
        return widths;
    }
}
