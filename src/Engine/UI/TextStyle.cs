using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Typeface, size and colour of a text run.</summary>
internal readonly record struct TextStyle(Font Font, float Size, SKColor Colour);
