/*
 * Stacks the placed elements downwards, separated by gaps and surrounded by padding. Measure adds
 * up the preferred heights and takes the widest element, while Place hands out the real size,
 * including height that is left over.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Arranges its elements from top to bottom. Stretched elements share the remaining height.</summary>
public sealed class Column(float gap = 16, string? name = null) : Layout(gap, name)
{
    /// <summary>
    /// Max keeps an empty column from getting a negative gap.
    /// </summary>
    private float Gaps => Gap * Math.Max(Placed.Count - 1, 0);

    protected override Vector2 Measure(float? width)
    {
        var inside = width - Padding.Left - Padding.Right;
        var size = new Vector2(0, Gaps);
        foreach (var element in Placed)
        {
            var wanted = element.PreferredSize(inside);
            size = new Vector2(Math.Max(size.X, wanted.X), size.Y + wanted.Y);
        }
        return size + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
    }

    protected override void Place(Vector2 size, SKRect padding)
    {
        var room = size.X - padding.Left - padding.Right;
        var sizes = Placed.Select(element => Size(element, room)).ToArray();
        // Filling elements count as 0 here. With height 300, no padding, two gaps of 16 and one
        // fixed element of 68, 200 remain, so two filling elements get 100 each. If none fills,
        // Align.Y places the whole stack: 1 at the top, 0 at the bottom.
        var rest = size.Y - padding.Top - padding.Bottom - Gaps - sizes.Sum(one => one.Y);
        var filling = Placed.Count(element => element.FillsY);
        var y = padding.Top + (filling == 0 ? rest * (1 - Align.Y) : 0);
        for (var i = 0; i < sizes.Length; i++)
        {
            if (Placed[i].FillsY) sizes[i].Y = Math.Max(0, rest / filling);
            Placed[i].Arrange(SKRect.Create(padding.Left + (room - sizes[i].X) * Align.X, y, sizes[i].X, sizes[i].Y));
            y += sizes[i].Y + Gap;
        }

        static Vector2 Size(Element element, float room)
        {
            var wanted = element.PreferredSize(room);
            return new Vector2(element.FillsX ? room : wanted.X, element.FillsY ? 0 : wanted.Y);
        }
    }
}
