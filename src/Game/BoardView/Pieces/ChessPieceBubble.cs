using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Speech bubble of a piece: a slip of paper whose tail points at the head, with an icon, a text or both.</summary>
public sealed class ChessPieceBubble : Component
{
    private const float FontSize = 32;
    private const float Margin = 18;
    private const float Gap = 10;
    private const float Height = 66;

    /// <summary>Share of the paper to the left of the tail's tip if <see cref="Side"/> is 0.</summary>
    private const float ShareAbove = 0.4f;

    /// <summary>Overlap of the tail and the paper, in pixels.</summary>
    private const float Overlap = 4;

    /// <summary>Distance from the tail's tip to a paper that lies on one side of it, in pixels.</summary>
    private const float Aside = 6;

    /// <summary>Size of the tail. Its tip is at the lower left of the drawing.</summary>
    private static readonly SKSize Tail = new(43, 28);

    private readonly WorldText text = new("", FontSize);
    private readonly Sprite paper = new("interface/kit#paper");
    private Sprite? picture;

    /// <summary>Icon before the text, such as the crown of the king that is in check.</summary>
    public string? Icon { get; set; }

    /// <summary>
    /// The side of the tail's tip on which the paper lies, to keep pieces on the other side visible: 1 right, -1 left, 0 centred.
    /// </summary>
    public int Side { get; set; }

    public string Title
    {
        get => text.Text;
        set
        {
            text.Text = value;
            if (IsAlive && GameObject.IsInScene) LayOut();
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
        GameObject.Add(new GameObject("Words", text));
        if (Icon is not null) GameObject.Add(new GameObject("Icon", picture = new Sprite(Icon)));
        LayOut();
    }

    protected override void OnStarted() => _ = Run(async () => await Tween(0.25, Ease.BackOut, t => GameObject.Scale = new Vector2(t)));

    /// <summary>Shrinks the bubble towards the piece, then destroys it.</summary>
    public async Task Leave()
    {
        await Tween(0.12, Ease.QuadIn, t => GameObject.Scale = new Vector2(1 - t));
        GameObject.Destroy();
    }

    /// <summary>Sizes the paper to its content. The tip of the tail is at the position of the object.</summary>
    private void LayOut()
    {
        var textWidth = Title.Length > 0 ? text.Bounds.Width : 0;
        var icon = picture?.Bounds ?? default;
        var width = 2 * Margin + icon.Width + textWidth + (icon.Width > 0 && textWidth > 0 ? Gap : 0);
        var box = SKRect.Create(FindLeft(width), -Tail.Height - Height + Overlap, width, Height);
        paper.Box = box;
        if (picture is not null) SetPosition(picture.GameObject, box.Left + Margin - icon.Left, box.MidY - icon.MidY);
        SetPosition(text.GameObject, box.Right - Margin - textWidth / 2, box.MidY);
    }

    /// <summary>Returns the left edge of the paper. It is moved to stay in the window.</summary>
    private float FindLeft(float width)
    {
        if (Side == 0) return -width * ShareAbove;
        var view = Game.Display.Camera?.View ?? SKRect.Empty;
        var room = (Side > 0 ? view.Right - GameObject.WorldPosition.X : GameObject.WorldPosition.X - view.Left) * Units.PixelsPerUnit - Margin;
        var reach = view.IsEmpty ? width + Aside : Math.Clamp(room, Tail.Width, width + Aside);
        return Side > 0 ? reach - width : -reach;
    }

    private static void SetPosition(GameObject gameObject, float x, float y) => gameObject.Position = new Vector2(x, -y) / Units.PixelsPerUnit;
}
