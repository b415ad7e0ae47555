using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A button with an icon, a text or both. Acts on release; moving the finger off the button first cancels the click.</summary>
/// <example><code>new Button(icon: "menu", clicked: Open).At(Anchor.TopRight, 28, 28)</code></example>
public sealed class Button : Control
{
    private const float SidesOfText = 34;

    private readonly Action? action;
    private readonly ButtonContent buttonContent;

    /// <param name="look">Name of the button's pictures in the skin, such as "round-button", "gold-button", "answer-word" or
    /// "answer-gold".</param>
    /// <param name="icon">Name of the icon.</param>
    /// <param name="text">The text.</param>
    /// <param name="clicked">Called on every click; <see cref="RemoveAllClicked"/> does not remove it.</param>
    /// <param name="name">Object name, for code and tests; by default the icon's name or the text.</param>
    public Button(string? look = null, string? icon = null, string? text = null, Action? clicked = null, string? name = null)
        : base(name ?? icon ?? text ?? look)
    {
        buttonContent = new ButtonContent(() => Game, InvalidateLayout) { Icon = icon, Text = text };
        Picture = look ?? (text is null ? "round-button" : "answer-word");
        action = clicked;
    }

    public string Picture
    {
        get;
        set
        {
            field = value;
            InvalidateLayout();
        }
    }

    public string? Icon { get => buttonContent.Icon; set => buttonContent.Icon = value; }

    public string? Text { get => buttonContent.Text; set => buttonContent.Text = value; }

    public float FontSize { get => buttonContent.FontSize; set => buttonContent.FontSize = value; }

    /// <summary>Minimum width at which icon and text are not shrunk.</summary>
    public float MinWidth => buttonContent.Width + 2 * ButtonContent.MinSide;

    public event Action? Clicked;

    protected internal override SKRect DrawBounds => Ground.Covers(Box);

    private Picture Ground => Game.Theme.Get(Picture);

    /// <summary>Removes the handlers added to <see cref="Clicked"/>. The action passed to the constructor stays.</summary>
    public void RemoveAllClicked() => Clicked = null;

    protected override void OnActivated()
    {
        action.Raise();
        Clicked.Raise();
    }

    protected override Vector2 Measure(float? width)
    {
        var own = Ground.Box;
        return new Vector2(string.IsNullOrEmpty(Text) ? own.Width : Math.Max(own.Width, buttonContent.Width + 2 * SidesOfText), own.Height);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        DrawBackground(canvas, box, Picture, opacity);
        // A locked button looks pressed, and its icon and text are half transparent.
        var isLocked = IsLocked;
        var isInk = Picture.Contains(Theme.LightControls) || isLocked && !Picture.StartsWith("round", StringComparison.Ordinal);
        buttonContent.Draw(canvas, box, box.Height / Ground.Box.Height, isLocked ? 1 : PressDepth, isInk, isLocked ? opacity / 2 : opacity);
    }
}
