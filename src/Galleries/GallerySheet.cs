using SkiaSharp;

namespace Pawnhollow.Galleries;

/// <summary>Creates a titled sheet of paper in the world, on which a gallery shows something.</summary>
public static class GallerySheet
{
    public static GameObject Make(string title, params GameObject[] things) => Make(212, title, things);

    public static GameObject Make(float width, string title, params GameObject[] things)
    {
        var paper = new Sprite("interface/kit#paper") { Box = new SKRect(-width / 2, -100, width / 2, 76), Order = -10, IsStatic = true };
        var words = new WorldText(title, 15) { Width = width - 12, UsesTextFont = true, Order = 1 };
        var sheet = new GameObject(title, paper) { new GameObject("Title", words) { Position = new(0, 1) } };
        foreach (var gameObject in things) sheet.Add(gameObject);
        return sheet;
    }
}
