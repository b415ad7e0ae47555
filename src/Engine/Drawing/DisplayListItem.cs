using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The draw commands of one visual or element in a <see cref="DisplayList"/>.</summary>
/// <param name="Owner">The visual or element.</param>
/// <param name="First">Index of its first command.</param>
/// <param name="Count">Number of its commands.</param>
/// <param name="Bounds">Bounds of everything that it covers, in pixels.</param>
/// <param name="IsRecorded">Whether the commands show every change of its appearance. If not, it is repainted in every frame.</param>
internal readonly record struct DisplayListItem(object Owner, int First, int Count, SKRectI Bounds, bool IsRecorded);
