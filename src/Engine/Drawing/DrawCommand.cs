using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>One thing that is drawn: a picture, a line of text, a shape.</summary>
/// <param name="Hash">Differs when it looks different.</param>
/// <param name="Bounds">The pixels on which it lies.</param>
/// <param name="Position">Where it stands, to see how fast it moves.</param>
/// <param name="Opacity">From 0 to 255.</param>
/// <param name="IsSolid">Whether nothing shines through, anywhere in its place.</param>
/// <param name="MotionTolerance">So many pixels it can go from one picture to the next, and nobody sees it jump.</param>
internal readonly record struct DrawCommand(int Hash, SKRectI Bounds, SKPointI Position, byte Opacity, bool IsSolid, float MotionTolerance);
