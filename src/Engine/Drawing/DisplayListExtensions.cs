using SkiaSharp;

namespace Pawnhollow.Engine;

public static class DisplayListExtensions
{
    /// <summary>
    /// For those who draw something else than pictures: tells where it lies and how it looks. True when the display only wants to know that, to
    /// find out what has changed, and nothing is to be drawn.
    /// </summary>
    /// <param name="canvas">Where it would be drawn.</param>
    /// <param name="box">All that it covers, in the units of the canvas.</param>
    /// <param name="look">Differs when it looks different.</param>
    /// <param name="opacity">From 0 to 1.</param>
    /// <example><code>if (canvas.Notes(shape.Bounds, look: 0, Opacity)) return;</code></example>
    public static bool TryRecord(this SKCanvas canvas, SKRect box, int look, float opacity = 1)
    {
        if (canvas is not DisplayList displayList) return false;
        displayList.Record(box, look, opacity);
        return true;
    }
}
