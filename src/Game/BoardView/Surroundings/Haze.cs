using SkiaSharp;

namespace Pawnhollow;

/// <summary>Horizon fade: a warm mist in front of the horizon that covers the sea and the ground of distant boards.</summary>
/// <param name="landscape">Folder of the landscape in assets/art.</param>
internal sealed class Haze(string landscape) : Visual
{
    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var mist = Game.Content.Get<Picture>($"{landscape}/far#far-mist");
        var scale = window.Height / Units.ReferenceSize.Y;
        canvas.Save();
        canvas.Translate(window.Left, window.Top + Sky.Height * scale);
        canvas.Scale(window.Width / mist.Bounds.Width, scale);
        canvas.Translate(0, -mist.Bounds.Top);
        mist.Draw(canvas);
        canvas.Restore();
    }
}
