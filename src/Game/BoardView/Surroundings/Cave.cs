using SkiaSharp;

namespace Pawnhollow;

/// <summary>What one sees inside a cave in place of sea and sky.</summary>
/// <param name="isBefore">The crystals and the lamp before the squares; otherwise the warm rock behind them.</param>
internal sealed class Cave(bool isBefore) : Visual
{
    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var sheet = new SKSize(Units.ReferenceSize.X, Units.ReferenceSize.Y);
        var stretch = new SKSize(window.Width / sheet.Width, window.Height / sheet.Height);
        if (!isBefore)
        {
            DrawAt(canvas, "back", new(window.Left, window.Top), stretch);
            return;
        }
        var size = MathF.Min(stretch.Width, stretch.Height);
        DrawAt(canvas, "top", new(window.Left, window.Top), new(stretch.Width, size));
        DrawAt(canvas, "left", new(window.Left, window.Bottom - sheet.Height * size), new(size, size));
        DrawAt(canvas, "right", new(window.Right - sheet.Width * size, window.Bottom - sheet.Height * size), new(size, size));
    }

    private void DrawAt(SKCanvas canvas, string part, SKPoint corner, SKSize scale)
    {
        canvas.Save();
        canvas.Translate(corner);
        canvas.Scale(scale.Width, scale.Height);
        Game.Content.Get<Picture>("cave/cave#cave-" + part).Draw(canvas);
        canvas.Restore();
    }
}
