using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Shows and changes the position of a vertical scroll area. Hidden while all of the content fits.</summary>
public sealed class ScrollBar : Element
{
    internal const float Thickness = 22;

    private const float ShortestThumb = 72;

    private readonly ScrollArea area;
    private readonly TouchArea touches = new() { Margin = 12 };
    private float grabOffset;

    internal ScrollBar(ScrollArea area)
    {
        this.area = area;
        this.At(Anchor.Right).FillHeight().Wide(Thickness);
        GameObject.Add(touches);
        touches.Pressed += Take;
        touches.DragBegan += Move;
        touches.Dragged += Move;
    }

    /// <summary>Number of positions to which the thumb can be dragged, including both ends. 0 for any position.</summary>
    public int Steps { get; set; }

    private float Thumb => Math.Max(Math.Min(ShortestThumb, Size.Y), Size.Y * Size.Y / (Size.Y + area.Range));

    private float ThumbStart => (Size.Y - Thumb) * (1 - area.Position);

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (area.Range <= 0) return;
        var theme = Game.Theme;
        theme[area.IsOnPaper ? "scroll-paper-rail" : "scroll-rail"].Draw(canvas, box, opacity);
        var state = !area.CanMove || IsLocked ? ControlState.Locked : touches.IsHeld ? ControlState.Pressed : ControlState.Rest;
        theme.Get("scroll-thumb", state).Draw(canvas, SKRect.Create(box.Left, box.Top + ThumbStart, box.Width, Thumb), opacity);
    }

    /// <summary>Returns the distance of the touch from the upper end.</summary>
    private float Along(Touch touch) => -FromScreen(touch.Position).Y - Box.Top;

    private void Take(Touch touch)
    {
        var at = Along(touch) - ThumbStart;
        // A touch beside the thumb moves the thumb's centre there.
        grabOffset = at >= 0 && at <= Thumb ? at : Thumb / 2;
        Move(touch);
    }

    private void Move(Touch touch)
    {
        if (!area.CanMove || IsLocked || Size.Y <= Thumb) return;
        var part = Math.Clamp((Along(touch) - grabOffset) / (Size.Y - Thumb), 0, 1);
        if (Steps > 1) part = MathF.Round(part * (Steps - 1)) / (Steps - 1);
        area.Velocity = 0;
        area.Position = 1 - part;
    }
}
