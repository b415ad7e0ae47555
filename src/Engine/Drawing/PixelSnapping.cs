namespace Pawnhollow.Engine;

/// <summary>Places on whole pixels.</summary>
internal static class PixelSnapping
{
    /// <summary>The nearest edge between two pixels. Halves always go the same way, so that what moves together stays together.</summary>
    public static float At(float place) => MathF.Floor(place + 0.5f);

    /// <summary>From edge to edge, and how far that is. The next span begins where this one ends.</summary>
    public static (float Start, float Length) Span(float start, float length) => (At(start), Math.Max(At(start + length) - At(start), 1));
}
