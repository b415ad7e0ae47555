using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>A paper cut-out on a screen. The origin of its drawing lies where it is placed, as that of a thing on a board does.</summary>
public sealed class FixedSizeImage : Element
{
    private readonly string name;
    private Picture? picture;

    /// <param name="name">The picture in the catalogue.</param>
    public FixedSizeImage(string name) : base(name[(name.LastIndexOfAny(['#', '/']) + 1)..]) => this.name = name;

    protected override SKRect DrawBounds => Picture.Bounds;

    private Picture Picture => picture ??= Game.Content.Get<Picture>(name);

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // What only wide windows show is not even painted for the others.
        if (opacity > 0 && !canvas.QuickReject(Picture.Bounds)) Picture.Draw(canvas, SKColors.White, opacity);
    }
}
