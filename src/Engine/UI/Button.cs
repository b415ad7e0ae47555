using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A button with a sign, a word or both. It sinks under a finger and acts when it is let go; a finger that slides off undoes it.
/// </summary>
/// <example><code>new Button(icon: "menu", clicked: Open).At(Anchor.TopRight, 28, 28)</code></example>
public sealed class Button : Control
{
    private const float SidesOfText = 34;

    private readonly Action? connected;
    private readonly ButtonContent buttonContent;

    /// <param name="look">The pictures of the kit, such as "round-button", "gold-button", "answer-word" or "answer-gold".</param>
    /// <param name="icon">The sign on it.</param>
    /// <param name="text">The words on it.</param>
    /// <param name="clicked">What it does for good; <see cref="RemoveAllClicked"/> leaves it alone.</param>
    /// <param name="name">By which code and tests find it; otherwise its sign or its words.</param>
    public Button(string? look = null, string? icon = null, string? text = null, Action? clicked = null, string? name = null)
        : base(name ?? icon ?? text ?? look)
    {
        buttonContent = new ButtonContent(() => Game, InvalidateLayout) { Icon = icon, Text = text };
        Look = look ?? (text is null ? "round-button" : "answer-word");
        connected = clicked;
    }

    public string Look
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

    /// <summary>So wide it has to be, or its face is drawn smaller.</summary>
    public float MinWidth => buttonContent.Width + 2 * ButtonContent.MinSide;

    public event Action? Clicked;

    protected internal override SKRect DrawBounds => Ground.Covers(Box);

    private Picture Ground => Game.Skin.Get(Look);

    /// <summary>Takes away all that was added while playing. What the builder of the screen connected stays.</summary>
    public void RemoveAllClicked() => Clicked = null;

    protected override void OnActivated()
    {
        connected.Raise();
        Clicked.Raise();
    }

    protected override Vector2 Measure(float? width)
    {
        var own = Ground.Box;
        return new Vector2(string.IsNullOrEmpty(Text) ? own.Width : Math.Max(own.Width, buttonContent.Width + 2 * SidesOfText), own.Height);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        DrawGround(canvas, box, Look, opacity);
        // What is locked lies as low as if it were pressed; words are pale then, and round buttons stay dark.
        var isLocked = IsLocked;
        var isInk = Look.Contains("gold") || isLocked && !Look.StartsWith("round", StringComparison.Ordinal);
        buttonContent.Draw(canvas, box, box.Height / Ground.Box.Height, isLocked ? 1 : PressDepth, isInk, isLocked ? opacity / 2 : opacity);
    }
}
