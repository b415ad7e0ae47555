using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A window on something larger, which a finger, the wheel or the bar moves. What is thrown goes on for a while, and comes
/// back from behind an end.
/// </summary>
public sealed class ScrollArea : Element
{
    private const float WheelStep = 80;

    /// <summary>The part of its speed that is left after a second.</summary>
    private const float Glide = 0.08f;

    /// <summary>How long it takes to come back from behind an end.</summary>
    private const float ReturnTime = 0.12f;

    private readonly TouchArea touches = new();
    private Vector2 offset;
    private bool isHeld;
    private float seenAt;

    public ScrollArea(Element content, bool sideways = false, bool bar = true, string? name = null) : base(name)
    {
        Content = content;
        Sideways = sideways;
        Clips = true;
        this.Fill();
        Add(content);
        content.At(Anchor.TopLeft);
        if (bar) Add(Bar = new ScrollBar(this));
        GameObject.Add(touches);
        touches.DragBegan += _ => (isHeld, seenAt) = (CanMove, Offset);
        touches.Dragged += Drag;
        touches.DragEnded += _ => isHeld = false;
        touches.Scrolled += notches => MoveBy(new Vector2(notches.X, notches.Y) * WheelStep);
    }

    public Element Content { get; }

    public ScrollBar? Bar { get; }

    /// <summary>From side to side instead of up and down.</summary>
    public bool Sideways { get; }

    /// <summary>On paper the bar is paler than on felt.</summary>
    public bool IsOnPaper { get; set; }

    /// <summary>Off, only code moves it.</summary>
    public bool CanMove { get; set; } = true;

    /// <summary>How far the content has been moved from its beginning, to the left or upwards, in canvas units.</summary>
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

    /// <summary>1 at the beginning, 0 at the end.</summary>
    public float Position
    {
        get => Range > 0 ? 1 - Math.Clamp(Offset / Range, 0, 1) : 1;
        set => Offset = (1 - value) * Range;
    }

    /// <summary>Whether a finger holds it.</summary>
    public bool IsHeld => isHeld;

    /// <summary>In canvas units a second. A jump of the content leaves it alone.</summary>
    public float Velocity { get; set; }

    /// <summary>How much of the content lies outside.</summary>
    public float Range => Math.Max(0, Along(Content.Size) - Along(Size));

    /// <summary>It has been moved, by whomever.</summary>
    public event Action? Scrolled;

    /// <summary>Moves it so far that an element in it is seen whole.</summary>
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
        var beside = Bar is not null ? ScrollBar.Thickness + 12 : 0;
        var wanted = Content.PreferredSize(Sideways ? null : Size.X - beside);
        Content.Arrange(SKRect.Create(0, 0,
            Sideways ? Math.Max(wanted.X, Size.X) : Size.X - beside, Sideways ? Size.Y - beside : Math.Max(wanted.Y, Size.Y)));
        if (!isHeld) offset = Vector2.Clamp(offset, Vector2.Zero, Sideways ? new Vector2(Range, 0) : new Vector2(0, Range));
        MoveContent();
    }

    protected override void LateUpdate()
    {
        var time = Game.Clock.RealDelta;
        if (time <= 0) return;
        if (isHeld)
        {
            Velocity = 0.4f * Velocity + 0.6f * (Offset - seenAt) / time;
            seenAt = Offset;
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
            Velocity *= MathF.Pow(Glide, time);
            if (MathF.Abs(Velocity) < 8) Velocity = 0;
        }
    }

    private float Along(Vector2 size) => Sideways ? size.X : size.Y;

    private void MoveContent() => Content.AnchoredPosition = new Vector2(
        Content.Pivot.X * Content.Size.X - offset.X, (Content.Pivot.Y - 1) * Content.Size.Y + offset.Y);

    private void Drag(Touch touch)
    {
        if (!isHeld) return;
        var way = FromScreen(touch.Position) - FromScreen(touch.Position - touch.Delta);
        var along = Sideways ? -way.X : way.Y;
        // Behind an end it follows only half the way.
        if (Offset + along < 0 || Offset + along > Range) along /= 2;
        Offset += along;
    }

    private void MoveBy(Vector2 way)
    {
        if (!CanMove) return;
        Velocity = 0;
        Offset = Math.Clamp(Offset - (Sideways && way.X == 0 ? way.Y : Along(way)), 0, Range);
    }
}
