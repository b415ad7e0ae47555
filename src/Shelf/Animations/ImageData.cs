using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>One picture of a <see cref="SpriteSheet"/>.</summary>
/// <param name="Picture">By its name in the catalogue, such as "interface/kit#panel".</param>
/// <param name="Duration">Seconds for which it is seen.</param>
public sealed record ImageData(string Picture, double Duration)
{
    public SKColor Colour { get; init; } = SKColors.White;
}
