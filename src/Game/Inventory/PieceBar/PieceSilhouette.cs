using SkiaSharp;

namespace Pawnhollow;

/// <summary>The silhouette of a piece that the player does not own. Grows from its lower edge.</summary>
internal sealed class PieceSilhouette(Item item) : Element(item.Name)
{
    /// <summary>Height from 0 to 1.</summary>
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
