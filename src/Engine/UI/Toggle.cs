using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>On or off: a switch, a box to tick, a tab, or a round button whose sign changes.</summary>
public sealed class Toggle : ValueControl<bool>
{
    private const float KnobWay = 40;
    private const double KnobTime = 0.12;
    private const float SidesOfText = 30;

    private readonly ButtonContent buttonContent;
    private float knob;

    /// <param name="look">"switch", "check-box", "tab" or, with a sign, "round-button".</param>
    /// <param name="isOn">Whether it starts on.</param>
    /// <param name="icon">The sign on it while it is on.</param>
    /// <param name="offIcon">The sign while it is off.</param>
    /// <param name="text">The words on a tab.</param>
    /// <param name="changed">Hears of every change for good.</param>
    /// <param name="name">By which code and tests find it; otherwise its sign or its words.</param>
    public Toggle(string? look = null, bool isOn = false, string? icon = null, string? offIcon = null, string? text = null,
        Action<bool>? changed = null, string? name = null) : base(isOn, changed, name ?? icon ?? text)
    {
        buttonContent = new ButtonContent(() => Game, InvalidateLayout) { Text = text };
        Look = look ?? (icon is not null ? "round-button" : text is not null ? "tab" : "switch");
        Icon = icon;
        OffIcon = offIcon ?? (icon is null || IsTab ? icon : icon + "-off");
        knob = isOn ? 1 : 0;
    }

    public string Look { get; }

    public string? Icon { get; set; }

    public string? OffIcon { get; set; }

    public string? Text { get => buttonContent.Text; set => buttonContent.Text = value; }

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

    private bool IsTab => Look == "tab";

    private string OnLook => Look switch { "switch" => "switch-on", "check-box" => "check-box-on", _ => Look };

    private Picture Ground => Game.Skin.Get(Look);

    protected override void OnActivated()
    {
        if (Value && Group is not null) return;
        Value = !Value;
    }

    protected override void Taken()
    {
        if (Value) Group?.Choose(this);
    }

    protected override Vector2 Measure(float? width) =>
        new(string.IsNullOrEmpty(Text) ? Ground.Box.Width : Math.Max(Ground.Box.Width, buttonContent.Width + 2 * SidesOfText), Ground.Box.Height);

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var change = (float)(Game.Clock.RealDelta / KnobTime);
        knob = Math.Clamp(Value ? knob + change : knob - change, 0, 1);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var size = box.Height / Ground.Box.Height;
        if (IsTab && Value) Game.Skin["tab-chosen"].Draw(canvas, box, opacity);
        else DrawGround(canvas, box, Value ? OnLook : Look, opacity);
        if (Look == "switch")
        {
            var picture = Game.Skin.Get("switch-knob", State);
            var left = box.Left + (4 + KnobWay * Easing.QuadInOut(knob, 0, 1, 1)) * size;
            var top = box.Top + 3 * size;
            picture.Draw(canvas, SKRect.Create(left, top, picture.Box.Width * size, picture.Box.Height * size), opacity);
        }
        else
        {
            buttonContent.Icon = Value ? Icon : OffIcon;
            // The face of a tab lies below its round top, and the chosen one stands higher.
            if (IsTab) box.Offset(0, (Value ? 0 : 6) * size);
            buttonContent.Draw(canvas, box, size, IsLocked ? 1 : PressDepth, false, IsLocked ? opacity / 2 : opacity);
        }
    }
}
