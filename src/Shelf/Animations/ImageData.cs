using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>One frame of a <see cref="SpriteSheet"/>.</summary>
/// <param name="Picture">Name in the catalogue, such as "interface/kit#panel".</param>
/// <param name="Duration">In seconds.</param>
public sealed record ImageData(string Picture, double Duration)
{
    public SKColor Colour { get; init; } = SKColors.White;
}
