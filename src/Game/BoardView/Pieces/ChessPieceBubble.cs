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

    /// <summary>Share of the paper to the left of the tail's tip before <see cref="PointAt"/>.</summary>
    private const float ShareAbove = 0.4f;

    /// <summary>Overlap of the tail and the paper, in pixels.</summary>
    private const float Overlap = 4;

    /// <summary>Distance from the tail's tip to a paper that lies on one side of it, in pixels.</summary>
    private const float Aside = 6;

    /// <summary>Distance from a piece to the tail's tip: to the side, up to the head, and down to the feet. In units.</summary>
    private const float ToSide = 0.42f;
    private const float ToHead = 0.75f;
    private const float ToHeadOfPawn = 0.55f;
    private const float ToFeet = -0.2f;

    /// <summary>The face of a king, relative to its position. Top is the smaller number.</summary>
    private static readonly SKRect Face = new(-0.35f, 0, 0.35f, 0.8f);

    /// <summary>Size of the tail. Its tip is at the lower left of the drawing.</summary>
    private static readonly SKSize Tail = new(43, 28);

    private readonly WorldText text = new("", FontSize);
    private readonly Sprite paper = new("interface/kit#paper");
    private readonly GameObject tail = new("Tail", new Sprite("interface/kit#paper-tail-side")
    {
        Box = SKRect.Create(0, -Tail.Height, Tail.Width, Tail.Height),
    });

    private Sprite? picture;

    /// <summary>The side of the tail's tip on which the paper lies: 1 right, -1 left, 0 centred.</summary>
    private int side;

    /// <summary>Free width on that side, in pixels. If the paper is wider, a part of it lies on the other side.</summary>
    private float room;

    /// <summary>Whether the paper hangs below the tail's tip.</summary>
    private bool isBelow;

    /// <summary>Icon before the text, such as the crown of the king that is in check. Must be set before the bubble is shown.</summary>
    public string? Icon { get; set; }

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
        GameObject.Add(tail);
        GameObject.Add(new GameObject("Words", text));
        if (Icon is not null) GameObject.Add(new GameObject("Icon", picture = new Sprite(Icon)));
        LayOut();
    }

    protected override void OnStarted() => _ = Run(async () => await Tween(0.25, Ease.BackOut, t => GameObject.Scale = new Vector2(t)));

    /// <summary>
    /// Moves the bubble beside a piece: to its right or left, above or below. Chooses the first of these places where the whole paper is
    /// visible and does not cover the face of the king.
    /// </summary>
    /// <param name="piece">The piece that speaks. If it is upside down, so is the bubble.</param>
    /// <param name="king">The king that it is about. The paper lies on the other side of the piece if possible.</param>
    /// <param name="visible">Bounds in which the bubble should stay, in world units.</param>
    /// <param name="controls">Bounds of the HUD controls, which the bubble should not cover, in world units.</param>
    public void PointAt(BoardPiece piece, BoardPiece king, SKRect visible, IReadOnlyList<SKRect> controls)
    {
        GameObject.Rotation = piece.GameObject.Rotation;
        // Calculate as the reader sees it, for whom the piece stands upright.
        var up = GameObject.Rotation == 0 ? 1 : -1;
        var (from, to, view) = (up * piece.GameObject.WorldPosition, up * king.GameObject.WorldPosition, Turn(visible));
        var face = Face;
        face.Offset(to.X, to.Y);
        SKRect[] covered = [face, .. controls.Select(Turn)];
        var away = from.X > to.X || from.X == to.X && from.X < view.MidX ? 1 : -1;
        Place(new[] { (away, false), (-away, false), (away, true), (-away, true) }.MinBy(Place));

        int Place((int Side, bool IsBelow) place)
        {
            (side, isBelow) = place;
            var tip = from + new Vector2(side * ToSide, isBelow ? ToFeet : piece.PieceName == "p" ? ToHeadOfPawn : ToHead);
            GameObject.Position = up * tip;
            room = (side > 0 ? view.Right - tip.X : tip.X - view.Left) * Units.PixelsPerUnit - Margin;
            var box = LayOut();
            var sheet = SKRect.Create(tip.X + box.Left / Units.PixelsPerUnit, tip.Y - box.Bottom / Units.PixelsPerUnit,
                box.Width / Units.PixelsPerUnit, box.Height / Units.PixelsPerUnit);
            return (view.Contains(sheet) ? 0 : 1) + covered.Count(sheet.IntersectsWith);
        }

        SKRect Turn(SKRect area) => up > 0 ? area : new SKRect(-area.Right, -area.Bottom, -area.Left, -area.Top);
    }

    /// <summary>Shrinks the bubble towards the piece, then destroys it.</summary>
    public async Task Leave()
    {
        await Tween(0.12, Ease.QuadIn, t => GameObject.Scale = new Vector2(1 - t));
        GameObject.Destroy();
    }

    /// <summary>Sizes the paper to its content and returns its box. The tip of the tail is at the position of the object.</summary>
    private SKRect LayOut()
    {
        var textWidth = Title.Length > 0 ? text.Bounds.Width : 0;
        var icon = picture?.Bounds ?? default;
        var width = 2 * Margin + icon.Width + textWidth + (icon.Width > 0 && textWidth > 0 ? Gap : 0);
        var reach = Math.Max(Tail.Width, Math.Min(room, width + Aside));
        var box = SKRect.Create(
            side == 0 ? -width * ShareAbove : side > 0 ? reach - width : -reach, isBelow ? Tail.Height - Overlap : -Tail.Height - Height + Overlap,
            width, Height);
        paper.Box = box;
        tail.Scale = new Vector2(side < 0 ? -1 : 1, isBelow ? -1 : 1);
        if (picture is not null) SetPosition(picture.GameObject, box.Left + Margin - icon.Left, box.MidY - icon.MidY);
        SetPosition(text.GameObject, box.Right - Margin - textWidth / 2, box.MidY);
        return box;
    }

    private static void SetPosition(GameObject gameObject, float x, float y) => gameObject.Position = new Vector2(x, -y) / Units.PixelsPerUnit;
}
