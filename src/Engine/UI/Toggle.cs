using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>An on/off control: a switch, a check box, a tab, or a round button whose icon changes.</summary>
public sealed class Toggle : ValueControl<bool>
{
    private const float KnobTravel = 40;
    private const double KnobTime = 0.12;
    private const float SidesOfText = 30;

    private readonly ButtonContent buttonContent;
    private float knob;

    /// <param name="look">Name of the pictures: "switch", "check-box", "tab" or, with an icon, "round-button".</param>
    /// <param name="isOn">The initial value.</param>
    /// <param name="icon">Name of the icon while on.</param>
    /// <param name="offIcon">Name of the icon while off; by default the icon's name with "-off", or the same icon for a tab.</param>
    /// <param name="text">Text of a tab.</param>
    /// <param name="changed">Called on every change. It can't be removed.</param>
    /// <param name="name">Object name, for code and tests; by default the icon's name or the text.</param>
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

    /// <summary>Maximum width. A longer text ends in dots.</summary>
    public float MaxWidth
    {
        get;
        init
        {
            field = value;
            buttonContent.MaxTextWidth = value - 2 * SidesOfText;
        }
    } = float.MaxValue;

    /// <summary>The group in which only one toggle is on.</summary>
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

    private Picture Ground => Game.Theme.Get(Look);

    protected override void OnActivated()
    {
        if (Value && Group is not null) return;
        Value = !Value;
    }

    protected override void OnValueChanged()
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
        if (IsTab && Value)
        {
            Game.Theme["tab-chosen"].Draw(canvas, box, opacity);
            DrawFocusFrame(canvas, box, opacity);
        }
        else DrawBackground(canvas, box, Value ? OnLook : Look, opacity);
        if (Look == "switch")
        {
            var picture = Game.Theme.Get("switch-knob", State);
            var left = box.Left + (4 + KnobTravel * Easing.QuadInOut(knob, 0, 1, 1)) * size;
            var top = box.Top + 3 * size;
            picture.Draw(canvas, SKRect.Create(left, top, picture.Box.Width * size, picture.Box.Height * size), opacity);
        }
        else
        {
            buttonContent.Icon = Value ? Icon : OffIcon;
            // The content of a tab is below its rounded top; the selected tab is higher.
            if (IsTab) box.Offset(0, (Value ? 0 : 6) * size);
            buttonContent.Draw(canvas, box, size, IsLocked ? 1 : PressDepth, false, IsLocked ? opacity / 2 : opacity);
        }
    }
}
