namespace Pawnhollow.Engine;

/// <summary>Aligns positions to whole pixels.</summary>
internal static class PixelSnapping
{
    /// <summary>
    /// Returns the nearest edge between two pixels. Halves are always rounded up, so that things that move together stay together.
    /// </summary>
    public static float At(float position) => MathF.Floor(position + 0.5f);

    /// <summary>Aligns a span to the edges of pixels; it is at least one pixel long. The next span begins where this one ends.</summary>
    public static (float Start, float Length) Span(float start, float length) => (At(start), Math.Max(At(start + length) - At(start), 1));
}
