using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Applies one colour to a set of images and labels.</summary>
public sealed class UIColorSkinner : Component
{
    public IReadOnlyList<Image> SkinnedImages { get; init; } = [];

    public IReadOnlyList<Label> SkinnedTexts { get; init; } = [];

    public SKColor Color
    {
        get;
        set
        {
            field = value;
            foreach (var image in SkinnedImages) image.Tint = value;
            foreach (var text in SkinnedTexts) text.Colour = value;
        }
    } = SKColors.White;

    protected override void OnCreated() => Color = Color;
}
