using SkiaSharp;

namespace Pawnhollow;

/// <summary>Draws items into slots of the user interface.</summary>
internal static class ItemPainter
{
    /// <summary>Margin above and below an item, as a share of the height. Cards have none.</summary>
    private const float Margin = 0.12f;

    private static readonly SKPaint SilhouettePaint = new()
    {
        ColorFilter = SKColorFilter.CreateBlendMode(new SKColor(0x2c, 0x5f, 0x58), SKBlendMode.SrcIn),
    };

    public static void Draw(this Item item, Catalogue content, SKCanvas canvas, SKRect place, float opacity = 1)
    {
        if (item.Body is not { } body) return;
        if (item is not Card) place.Inflate(0, -Margin * place.Height);
        var picture = content.Get<Picture>(body);
        picture.Draw(canvas, place.AspectFit(picture.Box.Size), SKColors.White, opacity);
    }

    /// <summary>Draws only the silhouette, for an item that the player does not own.</summary>
    public static void DrawShape(this Item item, Catalogue content, SKCanvas canvas, SKRect place, float opacity)
    {
        // Records only that this is a silhouette. The picture must record its own pixels, or blurred ones would stay after it has grown.
        canvas.TryRecord(place, look: 0);
        canvas.SaveLayer(place, SilhouettePaint);
        item.Draw(content, canvas, place, opacity);
        canvas.Restore();
    }
}
