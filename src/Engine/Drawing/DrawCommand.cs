using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>One recorded drawing operation: a picture, a line of text or a shape.</summary>
/// <param name="Hash">Hash of its appearance, including its transform.</param>
/// <param name="Bounds">The pixels that it covers.</param>
/// <param name="Position">Its position in pixels, to measure how fast it moves.</param>
/// <param name="Opacity">From 0 to 255.</param>
/// <param name="IsSolid">Whether all pixels in its bounds are fully opaque.</param>
/// <param name="MotionTolerance">Number of pixels by which it can move between two frames without a visible jump.</param>
internal readonly record struct DrawCommand(int Hash, SKRectI Bounds, SKPointI Position, byte Opacity, bool IsSolid, float MotionTolerance);
