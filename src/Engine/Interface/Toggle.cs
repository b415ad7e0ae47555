using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>On or off: a switch, a box to tick, a tab, or a round button whose sign changes.</summary>
public sealed class Toggle : ValueControl<bool>
{
    private const float KnobWay = 40;
    private const double KnobTime = 0.12;
    private const float Depth = 5;
    private const float Lip = 3.5f;
    private const float SignSize = 48;

    private float knob;

    /// <param name="look">"switch", "check-box" or, with a sign, "round-button".</param>
    /// <param name="isOn">Whether it starts on.</param>
    /// <param name="icon">The sign on a round button while it is on.</param>
    /// <param name="offIcon">The sign while it is off.</param>
    /// <param name="changed">Hears of every change for good.</param>
    /// <param name="name">By which code and tests find it; otherwise its sign.</param>
    public Toggle(string? look = null, bool isOn = false, string? icon = null, string? offIcon = null, Action<bool>? changed = null, string? name = null)
        : base(isOn, changed, name ?? icon)
    {
        Look = look ?? (icon is null ? "switch" : "round-button");
        Icon = icon;
        OffIcon = offIcon ?? (icon is null ? null : icon + "-off");
        knob = isOn ? 1 : 0;
    }

    public string Look { get; }

    public string? Icon { get; set; }

    public string? OffIcon { get; set; }

    /// <summary>The others of which only one is on.</summary>
    public ToggleGroup? Group
    {
        get;
        set
        {
            if (field == value) return;
            field?.Remove(this);
            field = value;
            field?.Add(this);
        }
    }

    private string State => Value && Icon is null ? Look + "-on" : Look;

    private Picture Ground => Game.Content.Get<Picture>(Kit.PathOf(Look + "-rest"));

    protected override void Used()
    {
        if (Value && Group is { MayBeNone: false }) return;
        Value = !Value;
    }

    protected override void Taken()
    {
        if (Value) Group?.Choose(this);
    }

    protected override Vector2 Measure(float? width) => new(Ground.Box.Width, Ground.Box.Height);

    protected override void LateStep()
    {
        base.LateStep();
        var change = (float)(Game.Clock.RealDelta / KnobTime);
        knob = Math.Clamp(Value ? knob + change : knob - change, 0, 1);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        DrawGround(canvas, box, State, opacity);
        var size = box.Height / Ground.Box.Height;
        if (Look == "switch")
        {
            var state = IsLocked ? "locked" : Touches.IsHeld ? "pressed" : "rest";
            var picture = Game.Content.Get<Picture>(Kit.PathOf("switch-knob-" + state));
            var at = SKRect.Create(box.Left + (4 + KnobWay * Easing.QuadInOut(knob, 0, 1, 1)) * size, box.Top + 3 * size, picture.Box.Width * size, picture.Box.Height * size);
            picture.Draw(canvas, at, SKColors.White, opacity);
        }
        else if ((Value ? Icon : OffIcon) is { } icon)
        {
            var sign = Game.Content.Get<Picture>(Kit.SignOf(icon));
            var side = SignSize * size;
            sign.Draw(canvas, SKRect.Create(box.MidX - side / 2, box.MidY + (Depth * (IsLocked ? 1 : Sunk) - Lip) * size - side / 2, side, side), SKColors.White, IsLocked ? opacity / 2 : opacity);
        }
    }
}
