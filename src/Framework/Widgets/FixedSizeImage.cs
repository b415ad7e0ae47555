using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// A picture on a screen in its original size. The origin of its drawing lies at the position of the element, as for objects on a board.
/// </summary>
public sealed class FixedSizeImage : Element
{
    private readonly string name;
    private Picture? picture;

    /// <param name="name">Name of the picture in the content catalogue.</param>
    public FixedSizeImage(string name) : base(name[(name.LastIndexOfAny(['#', '/']) + 1)..]) => this.name = name;

    protected override SKRect DrawBounds => Picture.Bounds;

    private Picture Picture => picture ??= Game.Content.Get<Picture>(name);

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // Skip pictures outside the window: some are visible only in wide windows.
        if (opacity > 0 && !canvas.QuickReject(Picture.Bounds)) Picture.Draw(canvas, SKColors.White, opacity);
    }
}
