using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A picture in the interface, as large as it was drawn until it is given a size. Its shadow lies outside its rectangle.</summary>
public sealed class Image : Element
{
    private readonly string? wanted;

    /// <summary>A picture by its name: "interface/kit#panel"; without a folder it comes from the kit.</summary>
    public Image(string picture, string? name = null) : base(name ?? picture[(picture.LastIndexOfAny(['#', '/']) + 1)..]) => wanted = picture;

    public Image(Picture? picture = null, string? name = null) : base(name) => Picture = picture;

    /// <summary>None draws nothing.</summary>
    public Picture? Picture
    {
        get => field ??= wanted is null ? null : Game.Content.Get<Picture>(Kit.PathOf(wanted));
        set
        {
            field = value;
            Refit();
        }
    }

    /// <summary>Multiplied with its colours.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    protected internal override SKRect Covers => Picture?.Covers(Box) ?? Box;

    protected override Vector2 Measure(float? width) => Picture is { } picture ? new Vector2(picture.Box.Width, picture.Box.Height) : Vector2.Zero;

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity) => Picture?.Draw(canvas, box, Tint, opacity);
}
