using SkiaSharp;

namespace Pawnhollow.Engine;

public static class DisplayListExtensions
{
    /// <summary>
    /// Reports where a <c>Draw</c> method draws and how that looks, so that the display can detect changes. Not needed for pictures and
    /// texts. The class must also override <see cref="Visual.IsRecordable"/>. Returns true if the frame is only being recorded. Then only
    /// pictures and texts have to be drawn, because they record themselves.
    /// </summary>
    /// <param name="canvas">The canvas to draw on.</param>
    /// <param name="box">Everything that it covers, in units of the canvas.</param>
    /// <param name="look">Hash of its appearance. The position need not be part of it.</param>
    /// <param name="opacity">From 0 to 1.</param>
    /// <example><code>if (canvas.TryRecord(shape.Bounds, look: 0, Opacity)) return;</code></example>
    public static bool TryRecord(this SKCanvas canvas, SKRect box, int look, float opacity = 1)
    {
        if (canvas is not DisplayList displayList) return false;
        displayList.Record(box, look, opacity);
        return true;
    }
}
