using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>One thing that is drawn: a picture, a line of text, a shape.</summary>
/// <param name="Look">Differs when it looks different.</param>
/// <param name="Place">The pixels on which it lies.</param>
/// <param name="Spot">Where it stands, to see how fast it moves.</param>
/// <param name="Opacity">From 0 to 255.</param>
/// <param name="IsSolid">Whether nothing shines through, anywhere in its place.</param>
/// <param name="Leeway">So many pixels it can go from one picture to the next, and nobody sees it jump.</param>
internal readonly record struct Stroke(int Look, SKRectI Place, SKPointI Spot, byte Opacity, bool IsSolid, float Leeway);
