using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>What one visual or element adds to a picture.</summary>
/// <param name="Owner">The visual or element.</param>
/// <param name="First">The number of its first stroke.</param>
/// <param name="Count">How many there are.</param>
/// <param name="Place">All pixels on which it lies.</param>
/// <param name="IsNoted">Whether its strokes tell when it looks different. Otherwise it may have changed at any time.</param>
internal readonly record struct DisplayListItem(object Owner, int First, int Count, SKRectI Place, bool IsNoted);
