using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>How a stretch of text looks.</summary>
internal readonly record struct TextStyle(Font Font, float Size, SKColor Colour);
