using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A slider for a value in a range. A touch anywhere on the rail moves the knob there.</summary>
public sealed class Slider : ValueControl<float>
{
    private const float RailHeight = 24;
    private const float Knob = 48;
    private const float UsualWidth = 320;

    private readonly float min;
    private readonly float max;

    /// <param name="value">The initial value.</param>
    /// <param name="changed">Called on every change. It can't be removed.</param>
    /// <param name="name">Object name, for code and tests.</param>
    public Slider(float value = 0, float min = 0, float max = 1, Action<float>? changed = null, string? name = null)
        : base(Math.Clamp(value, min, max), changed, name)
    {
        this.min = min;
        this.max = max;
        TouchArea.DragBegan += Follow;
        TouchArea.Dragged += Follow;
        TouchArea.Pressed += Follow;
    }

    /// <summary>Changes the value by a tenth of the range.</summary>
    internal override bool Turn(int direction)
    {
        Value += direction * (max - min) / 10;
        return true;
    }

    protected override void OnActivated()
    {
    }

    protected override float Limit(float value) => Math.Clamp(value, min, max);

    protected override Vector2 Measure(float? width) => new(width ?? UsualWidth, Knob);

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var theme = Game.Theme;
        var ground = IsLocked ? ControlState.Locked : ControlState.Rest;
        var rail = SKRect.Create(box.Left, box.MidY - RailHeight / 2, box.Width, RailHeight);
        var middle = box.Left + Knob / 2 + (box.Width - Knob) * (Value - min) / (max - min);
        theme.Get("slider-rail", ground).Draw(canvas, rail, opacity);
        theme.Get("slider-fill", ground).Draw(canvas, rail with { Right = middle }, opacity);
        theme.Get("slider-knob", State).Draw(canvas, SKRect.Create(middle - Knob / 2, box.MidY - Knob / 2, Knob, Knob + 2), opacity);
    }

    private void Follow(Touch touch)
    {
        if (!IsUsable || Size.X <= Knob) return;
        var along = FromScreen(touch.Position).X - Box.Left - Knob / 2;
        Value = min + (max - min) * Math.Clamp(along / (Size.X - Knob), 0, 1);
    }
}
