using SkiaSharp;

namespace Pawnhollow;

/// <summary>Draws items into the places of the interface.</summary>
internal static class ItemPainter
{
    /// <summary>Cards fill their place, everything else has some air above and below.</summary>
    private const float Air = 0.12f;

    private static readonly SKPaint Shape = new()
    {
        ColorFilter = SKColorFilter.CreateBlendMode(new SKColor(0x2c, 0x5f, 0x58), SKBlendMode.SrcIn),
    };

    public static void Draw(this Item item, Catalogue content, SKCanvas canvas, SKRect place, float opacity = 1)
    {
        if (item.Body is not { } body) return;
        if (item is not Card) place.Inflate(0, -Air * place.Height);
        var picture = content.Get<Picture>(body);
        picture.Draw(canvas, place.AspectFit(picture.Box.Size), SKColors.White, opacity);
    }

    /// <summary>Only its outline, as of something that the child could have.</summary>
    public static void DrawShape(this Item item, Catalogue content, SKCanvas canvas, SKRect place, float opacity)
    {
        if (canvas.TryRecord(place, HashCode.Combine(item, Shape), opacity)) return;
        canvas.SaveLayer(place, Shape);
        item.Draw(content, canvas, place, opacity);
        canvas.Restore();
    }
}
