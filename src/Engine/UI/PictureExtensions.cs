using SkiaSharp;

namespace Pawnhollow.Engine;

public static class PictureExtensions
{
    public static void Draw(this Picture picture, SKCanvas canvas, SKRect box, float opacity) =>
        picture.Draw(canvas, box, SKColors.White, opacity);

    public static void Draw(this Picture picture, SKCanvas canvas, float opacity) => picture.Draw(canvas, SKColors.White, opacity);

    /// <summary>Returns the area that the picture paints, including its shadow, when drawn into a box.</summary>
    public static SKRect Covers(this Picture picture, SKRect box)
    {
        var own = picture.Box;
        var all = picture.Bounds;
        return new SKRect(box.Left + all.Left - own.Left, box.Top + all.Top - own.Top,
            box.Right + all.Right - own.Right, box.Bottom + all.Bottom - own.Bottom);
    }
}
