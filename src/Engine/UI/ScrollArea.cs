using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A scrollable view of larger content, moved by touch, mouse wheel or scroll bar. Continues with the speed of a swipe, and springs back
/// when scrolled beyond an end.
/// </summary>
public sealed class ScrollArea : Element
{
    /// <summary>Space that the scroll bar takes beside the content.</summary>
    public const float BarRoom = ScrollBar.Thickness + 12;

    private const float WheelStep = 80;

    /// <summary>Share of its speed that a swipe still has after a second.</summary>
    private const float Inertia = 0.08f;

    /// <summary>Duration of the spring back from beyond an end, in seconds.</summary>
    private const float ReturnTime = 0.12f;

    private readonly TouchArea touches = new();
    private Vector2 offset;
    private float lastOffset;

    /// <summary>The touch that drags the content. Others are ignored meanwhile.</summary>
    private Touch? dragging;

    /// <param name="bar">Whether the area has a scroll bar if it is vertical. Horizontal areas have none.</param>
    /// <param name="name">Object name, for code and tests.</param>
    public ScrollArea(Element content, bool sideways = false, bool bar = true, string? name = null) : base(name)
    {
        Content = content;
        Sideways = sideways;
        Clips = true;
        this.Fill();
        Add(content);
        content.At(Anchor.TopLeft);
        if (bar && !sideways) Add(Bar = new ScrollBar(this));
        GameObject.Add(touches);
        touches.DragBegan += touch =>
        {
            if (CanMove && dragging is null) (dragging, lastOffset) = (touch, Offset);
        };
        touches.Dragged += Drag;
        touches.DragEnded += touch =>
        {
            if (touch == dragging) dragging = null;
        };
        touches.Scrolled += notches => MoveBy(new Vector2(notches.X, notches.Y) * WheelStep);
    }

    public Element Content { get; }

    public ScrollBar? Bar { get; }

    /// <summary>Scrolls horizontally instead of vertically.</summary>
    public bool Sideways { get; }

    /// <summary>Uses the paler scroll bar for paper backgrounds.</summary>
    public bool IsOnPaper { get; set; }

    /// <summary>If false, the user can't scroll; code still can.</summary>
    public bool CanMove { get; set; } = true;

    /// <summary>Scroll distance from the start of the content, in canvas units.</summary>
    public float Offset
    {
        get => Sideways ? offset.X : offset.Y;
        set
        {
            var wanted = Sideways ? new Vector2(value, 0) : new Vector2(0, value);
            if (wanted == offset) return;
            offset = wanted;
            MoveContent();
            Scrolled.Raise();
        }
    }

    /// <summary>Scroll position: 1 at the start, 0 at the end.</summary>
    public float Position
    {
        get => Range > 0 ? 1 - Math.Clamp(Offset / Range, 0, 1) : 1;
        set => Offset = (1 - value) * Range;
    }

    /// <summary>Speed in canvas units per second. Setting <see cref="Offset"/> does not change it.</summary>
    public float Velocity { get; set; }

    /// <summary>Maximum scroll distance: the length of the content that doesn't fit.</summary>
    public float Range => Math.Max(0, Along(Content.Size) - Along(Size));

    /// <summary>Raised when the offset changes, by the user or by code.</summary>
    public event Action? Scrolled;

    /// <summary>Scrolls as far as needed to show the whole element.</summary>
    public void Show(Element element)
    {
        var box = element.Box;
        var corner = FromScreen(element.Canvas!.ToScreen(element, new Vector2(box.Left, -box.Top)));
        var end = FromScreen(element.Canvas!.ToScreen(element, new Vector2(box.Right, -box.Bottom)));
        var before = Sideways ? Box.Left - corner.X : corner.Y + Box.Top;
        var after = Sideways ? end.X - Box.Right : -end.Y - Box.Bottom;
        Velocity = 0;
        if (before > 0) Offset -= before;
        else if (after > 0) Offset += Math.Min(after, -before);
    }

    protected override Vector2 Measure(float? width) => Content.PreferredSize(width);

    protected override void Place()
    {
        var beside = Bar is not null ? BarRoom : 0;
        var wanted = Content.PreferredSize(Sideways ? null : Size.X - beside);
        Content.Arrange(SKRect.Create(0, 0,
            Sideways ? Math.Max(wanted.X, Size.X) : Size.X - beside, Sideways ? Size.Y : Math.Max(wanted.Y, Size.Y)));
        if (dragging is null) offset = Vector2.Clamp(offset, Vector2.Zero, Sideways ? new Vector2(Range, 0) : new Vector2(0, Range));
        MoveContent();
    }

    protected override void LateUpdate()
    {
        touches.IgnoresDrags = !CanMove || Range <= 0;
        var time = Game.Clock.RealDelta;
        if (time <= 0) return;
        if (dragging is not null)
        {
            Velocity = 0.4f * Velocity + 0.6f * (Offset - lastOffset) / time;
            lastOffset = Offset;
            return;
        }
        var beyond = Offset < 0 ? Offset : Offset > Range ? Offset - Range : 0;
        if (beyond != 0)
        {
            Velocity = 0;
            var left = beyond * MathF.Exp(-time / ReturnTime * 3);
            Offset -= MathF.Abs(left) < 0.5f ? beyond : beyond - left;
        }
        else if (Velocity != 0)
        {
            Offset += Velocity * time;
            Velocity *= MathF.Pow(Inertia, time);
            if (MathF.Abs(Velocity) < 8) Velocity = 0;
        }
    }

    private float Along(Vector2 size) => Sideways ? size.X : size.Y;

    private void MoveContent() => Content.AnchoredPosition = new Vector2(
        Content.Pivot.X * Content.Size.X - offset.X, (Content.Pivot.Y - 1) * Content.Size.Y + offset.Y);

    private void Drag(Touch touch)
    {
        if (touch != dragging) return;
        var delta = FromScreen(touch.Position) - FromScreen(touch.Position - touch.Delta);
        var along = Sideways ? -delta.X : delta.Y;
        // Beyond an end, the content follows the finger at half speed.
        if (Offset + along < 0 || Offset + along > Range) along /= 2;
        Offset += along;
    }

    private void MoveBy(Vector2 delta)
    {
        if (!CanMove) return;
        Velocity = 0;
        // Positive notches mean right and up, but the offset grows to the right and down. A plain wheel also scrolls sideways.
        Offset = Math.Clamp(Offset + (Sideways && delta.X != 0 ? delta.X : -delta.Y), 0, Range);
    }
}
