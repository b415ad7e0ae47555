using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Shows and changes the position of a scroll area. Hidden while all of the content fits.</summary>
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
        if (area.Sideways) this.At(Anchor.Bottom).FillWidth().High(Thickness);
        else this.At(Anchor.Right).FillHeight().Wide(Thickness);
        GameObject.Add(touches);
        touches.Pressed += Take;
        touches.DragBegan += Move;
        touches.Dragged += Move;
    }

    /// <summary>Number of positions at which the thumb stops; 0 for any.</summary>
    public int Steps { get; set; }

    private float Length => area.Sideways ? Size.X : Size.Y;

    private float Thumb => Math.Max(Math.Min(ShortestThumb, Length), Length * Length / (Length + area.Range));

    private float ThumbStart => (Length - Thumb) * (1 - area.Position);

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (area.Range <= 0) return;
        var theme = Game.Theme;
        var rail = area.Sideways ? "scroll-row-rail" : area.IsOnPaper ? "scroll-paper-rail" : "scroll-rail";
        theme[rail].Draw(canvas, box, opacity);
        var state = !area.CanMove || IsLocked ? ControlState.Locked : touches.IsHeld ? ControlState.Pressed : ControlState.Rest;
        theme.Get(area.Sideways ? "scroll-row-thumb" : "scroll-thumb", state).Draw(canvas, area.Sideways
            ? SKRect.Create(box.Left + ThumbStart, box.Top, Thumb, box.Height)
            : SKRect.Create(box.Left, box.Top + ThumbStart, box.Width, Thumb), opacity);
    }

    private float Along(Touch touch)
    {
        var point = FromScreen(touch.Position);
        return area.Sideways ? point.X - Box.Left : -point.Y - Box.Top;
    }

    private void Take(Touch touch)
    {
        var at = Along(touch) - ThumbStart;
        // A touch beside the thumb moves the thumb's centre there.
        grabOffset = at >= 0 && at <= Thumb ? at : Thumb / 2;
        Move(touch);
    }

    private void Move(Touch touch)
    {
        if (!area.CanMove || IsLocked || Length <= Thumb) return;
        var part = Math.Clamp((Along(touch) - grabOffset) / (Length - Thumb), 0, 1);
        if (Steps > 1) part = MathF.Round(part * (Steps - 1)) / (Steps - 1);
        area.Velocity = 0;
        area.Position = 1 - part;
    }
}
