using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>What a piece says: a slip of paper with a tail that points at its head, with a picture, some words, or both.</summary>
public sealed class ChessPieceBubble : Component
{
    private const float FontSize = 32;
    private const float Margin = 18;
    private const float Gap = 10;
    private const float Height = 66;

    /// <summary>
    /// Which share of the paper lies to the left of the tail's tip, above the piece, and how far the tail reaches into it.
    /// </summary>
    private const float ShareAbove = 0.4f;
    private const float Overlap = 4;

    /// <summary>The tail is drawn with its tip at the lower left.</summary>
    private static readonly SKSize Tail = new(43, 28);

    private readonly WorldText words = new("", FontSize);
    private readonly Sprite paper = new("interface/kit#paper");
    private Sprite? picture;

    /// <summary>A picture before the words, such as the crown of the king that is in check.</summary>
    public string? Icon { get; set; }

    public string Title
    {
        get => words.Text;
        set
        {
            words.Text = value;
            if (IsAlive && Thing.IsInScene) Arrange();
        }
    }

    protected override void Created()
    {
        Thing.Add(new SortingGroup { Layer = "UI", Order = 1 });
        Thing.Add(new Thing("Paper", paper));
        Thing.Add(new Thing("Tail", new Sprite("interface/kit#paper-tail-side")
        {
            Box = SKRect.Create(0, -Tail.Height, Tail.Width, Tail.Height),
        }));
        Thing.Add(new Thing("Words", words));
        if (Icon is not null) Thing.Add(new Thing("Icon", picture = new Sprite(Icon)));
        Arrange();
    }

    protected override void Started() => _ = Run(async () => await Tween(0.25, Ease.BackOut, t => Thing.Scale = new Vector2(t)));

    /// <summary>Shrinks into the head of the piece, and is gone.</summary>
    public async Task Leave()
    {
        await Tween(0.12, Ease.QuadIn, t => Thing.Scale = new Vector2(1 - t));
        Thing.Destroy();
    }

    /// <summary>The paper is as wide as what stands on it. The tip of its tail lies at the place of the object.</summary>
    private void Arrange()
    {
        var text = Title.Length > 0 ? words.Bounds.Width : 0;
        var icon = picture?.Bounds ?? default;
        var width = 2 * Margin + icon.Width + text + (icon.Width > 0 && text > 0 ? Gap : 0);
        var box = SKRect.Create(-width * ShareAbove, -Tail.Height - Height + Overlap, width, Height);
        paper.Box = box;
        if (picture is not null) Put(picture.Thing, box.Left + Margin - icon.Left, box.MidY - icon.MidY);
        Put(words.Thing, box.Right - Margin - text / 2, box.MidY);
    }

    private static void Put(Thing thing, float x, float y) => thing.Position = new Vector2(x, -y) / Units.PixelsPerUnit;
}
