using SkiaSharp;

namespace Pawnhollow;

/// <summary>The outline of a piece that the child does not have yet. It comes up from its lower edge.</summary>
internal sealed class PieceSilhouette(Item item) : Element(item.Name)
{
    /// <summary>How much of it has come, from 0 to 1.</summary>
    public float Rise { get; set; }

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        canvas.Translate(box.MidX, box.Bottom);
        canvas.Scale(1, Rise);
        canvas.Translate(-box.MidX, -box.Bottom);
        item.DrawShape(Game.Content, canvas, box, opacity);
    }
}
