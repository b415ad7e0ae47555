using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>A paper cut-out on a screen. The origin of its drawing lies where it is placed, as that of a thing on a board does.</summary>
public sealed class Cutout : Element
{
    private readonly string name;
    private Picture? picture;

    /// <param name="name">The picture in the catalogue.</param>
    /// <param name="size">How much larger than drawn it is.</param>
    public Cutout(string name, float size = 1) : base(name[(name.LastIndexOfAny(['#', '/']) + 1)..])
    {
        this.name = name;
        Thing.Scale = new Vector2(size);
    }

    protected override SKRect Covers => Picture.Bounds;

    private Picture Picture => picture ??= Game.Content.Get<Picture>(name);

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity) => Picture.Draw(canvas, SKColors.White, opacity);
}
