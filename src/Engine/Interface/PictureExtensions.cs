using SkiaSharp;

namespace Pawnhollow.Engine;

internal static class PictureExtensions
{
    /// <summary>Draws it so that the thing itself, without its shadow, fills a box.</summary>
    public static void Draw(this Picture picture, SKCanvas canvas, SKRect box, SKColor tint, float opacity)
    {
        var own = picture.Box;
        if (own.IsEmpty || box.IsEmpty) return;
        canvas.Save();
        canvas.Translate(box.Left, box.Top);
        canvas.Scale(box.Width / own.Width, box.Height / own.Height);
        canvas.Translate(-own.Left, -own.Top);
        picture.Draw(canvas, tint, opacity);
        canvas.Restore();
    }

    /// <summary>What it covers with its shadow when it is drawn into a box.</summary>
    public static SKRect Covers(this Picture picture, SKRect box)
    {
        var own = picture.Box;
        var all = picture.Bounds;
        return new SKRect(box.Left + all.Left - own.Left, box.Top + all.Top - own.Top,
            box.Right + all.Right - own.Right, box.Bottom + all.Bottom - own.Bottom);
    }
}
