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

    /// <summary>How far from the tip a paper begins that leaves one side free.</summary>
    private const float Aside = 6;

    /// <summary>The tail is drawn with its tip at the lower left.</summary>
    private static readonly SKSize Tail = new(43, 28);

    private readonly WorldText words = new("", FontSize);
    private readonly Sprite paper = new("interface/kit#paper");
    private Sprite? picture;

    /// <summary>A picture before the words, such as the crown of the king that is in check.</summary>
    public string? Icon { get; set; }

    /// <summary>
    /// On which side of the tail's tip all of the paper lies, so that it hides nobody on the other one: 1 right, -1 left, 0 when that does not
    /// matter.
    /// </summary>
    public int Side { get; set; }

    public string Title
    {
        get => words.Text;
        set
        {
            words.Text = value;
            if (IsAlive && GameObject.IsInScene) Arrange();
        }
    }

    protected override void OnCreated()
    {
        GameObject.Add(new SortingGroup { Layer = "UI", Order = 1 });
        GameObject.Add(new GameObject("Paper", paper));
        GameObject.Add(new GameObject("Tail", new Sprite("interface/kit#paper-tail-side")
        {
            Box = SKRect.Create(0, -Tail.Height, Tail.Width, Tail.Height),
        })
        {
            Scale = new Vector2(Side < 0 ? -1 : 1, 1),
        });
        GameObject.Add(new GameObject("Words", words));
        if (Icon is not null) GameObject.Add(new GameObject("Icon", picture = new Sprite(Icon)));
        Arrange();
    }

    protected override void OnStarted() => _ = Run(async () => await Tween(0.25, Ease.BackOut, t => GameObject.Scale = new Vector2(t)));

    /// <summary>Shrinks into the head of the piece, and is gone.</summary>
    public async Task Leave()
    {
        await Tween(0.12, Ease.QuadIn, t => GameObject.Scale = new Vector2(1 - t));
        GameObject.Destroy();
    }

    /// <summary>The paper is as wide as what stands on it. The tip of its tail lies at the place of the object.</summary>
    private void Arrange()
    {
        var text = Title.Length > 0 ? words.Bounds.Width : 0;
        var icon = picture?.Bounds ?? default;
        var width = 2 * Margin + icon.Width + text + (icon.Width > 0 && text > 0 ? Gap : 0);
        var box = SKRect.Create(FindLeft(width), -Tail.Height - Height + Overlap, width, Height);
        paper.Box = box;
        if (picture is not null) Put(picture.GameObject, box.Left + Margin - icon.Left, box.MidY - icon.MidY);
        Put(words.GameObject, box.Right - Margin - text / 2, box.MidY);
    }

    /// <summary>Where the paper begins. It gives way to the edge of the window.</summary>
    private float FindLeft(float width)
    {
        if (Side == 0) return -width * ShareAbove;
        var view = Game.Display.Camera?.View ?? SKRect.Empty;
        var room = (Side > 0 ? view.Right - GameObject.WorldPosition.X : GameObject.WorldPosition.X - view.Left) * Units.PixelsPerUnit - Margin;
        var reach = view.IsEmpty ? width + Aside : Math.Clamp(room, Tail.Width, width + Aside);
        return Side > 0 ? reach - width : -reach;
    }

    private static void Put(GameObject gameObject, float x, float y) => gameObject.Position = new Vector2(x, -y) / Units.PixelsPerUnit;
}
