using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Draws the inside of a cave instead of sea and sky. A landscape can have pictures of its own for this, such as the igloo in the snow.
/// </summary>
/// <param name="landscape">Folder of the landscape in assets/art.</param>
/// <param name="isBefore">Draws the crystals and the lamp in front of the cells instead of the wall behind them.</param>
internal sealed class Cave(string landscape, bool isBefore) : Visual
{
    private string walls = "";

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void OnCreated() =>
        walls = Game.Content.Has<Picture>($"{landscape}/inside#inside-back") ? $"{landscape}/inside#inside-" : "cave/cave#cave-";

    protected override bool IsRecordable => true;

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
        Game.Content.Get<Picture>(walls + part).Draw(canvas);
        canvas.Restore();
    }
}
