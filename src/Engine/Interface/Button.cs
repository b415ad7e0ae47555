using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A button with a sign, a word or both. It sinks under a finger and acts when it is let go; a finger that slides off undoes it.
/// </summary>
/// <example><code>new Button(icon: "menu", clicked: Open).At(Anchor.TopRight, 28, 28)</code></example>
public sealed class Button : Control
{
    /// <summary>How far it sinks, in units of its drawing.</summary>
    private const float Depth = 5;

    /// <summary>Its face lies so much higher than the middle of it, for the lip below.</summary>
    private const float Lip = 3.5f;

    private const float SignSize = 48;
    private const float SidesOfText = 34;
    private const float BetweenSignAndText = 6;

    private readonly Handlers connected = new();
    private readonly Handlers clicked = new();
    private TextBlock? words;

    /// <param name="look">The pictures of the kit, such as "round-button", "gold-button", "answer-word" or "answer-gold".</param>
    /// <param name="icon">The sign on it.</param>
    /// <param name="text">The words on it.</param>
    /// <param name="clicked">What it does for good; <see cref="RemoveAllClicked"/> leaves it alone.</param>
    /// <param name="name">By which code and tests find it; otherwise its sign or its words.</param>
    public Button(string? look = null, string? icon = null, string? text = null, Action? clicked = null, string? name = null)
        : base(name ?? icon ?? text ?? look)
    {
        Look = look ?? (text is null ? "round-button" : "answer-word");
        Icon = icon;
        Text = text;
        if (clicked is not null) connected.Add(clicked);
    }

    public string Look
    {
        get;
        set
        {
            field = value;
            Refit();
        }
    }

    public string? Icon
    {
        get;
        set
        {
            field = value;
            Refit();
        }
    }

    public string? Text
    {
        get;
        set
        {
            field = value;
            words = null;
            Refit();
        }
    }

    public float FontSize { get; set; } = 30;

    public event Action Clicked { add => clicked.Add(value); remove => clicked.Remove(value); }

    /// <summary>Takes away all that was added while playing. What the builder of the screen connected stays.</summary>
    public void RemoveAllClicked() => clicked.Clear();

    protected internal override SKRect Covers => Ground.Covers(Box);

    private Picture Ground => Game.Content.Get<Picture>(Kit.PathOf(Look + "-rest"));

    /// <summary>Whether dark letters stand on it: on gold, and on the pale ground of locked words.</summary>
    private bool IsBright => Look.Contains("gold") || IsLocked && !Look.StartsWith("round", StringComparison.Ordinal);

    private TextBlock Words => words ??= TextBlock.Lay([(Text ?? "", new TextStyle(Game.Content.Get<Font>("HollowRound-Bold"), FontSize, InterfaceColours.Ink))]);

    protected override void Used()
    {
        connected.Raise();
        clicked.Raise();
    }

    protected override Vector2 Measure(float? width)
    {
        var own = Ground.Box;
        if (string.IsNullOrEmpty(Text)) return new Vector2(own.Width, own.Height);
        var content = MathF.Ceiling(Words.Width) + (Icon is null ? 0 : SignSize + BetweenSignAndText);
        return new Vector2(Math.Max(own.Width, content + 2 * SidesOfText), own.Height);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        DrawGround(canvas, box, Look, opacity);
        var size = box.Height / Ground.Box.Height;
        canvas.Translate(box.MidX, box.MidY + (Depth * (IsLocked ? 1 : Sunk) - Lip) * size);
        if (IsLocked) opacity *= 0.5f;
        canvas.Scale(size);
        var textWidth = string.IsNullOrEmpty(Text) ? 0 : Words.Width;
        var left = -(textWidth + (Icon is null ? 0 : textWidth > 0 ? SignSize + BetweenSignAndText : SignSize)) / 2;
        if (Icon is not null)
        {
            var sign = Game.Content.Get<Picture>(Kit.SignOf(IsBright ? Icon + "-ink" : Icon));
            sign.Draw(canvas, SKRect.Create(left, -SignSize / 2, SignSize, SignSize), SKColors.White, opacity);
            left += SignSize + BetweenSignAndText;
        }
        if (textWidth > 0) Words.Draw(canvas, SKRect.Create(left, -SignSize / 2, textWidth, SignSize), TextAlign.Left, opacity, colour: IsBright ? InterfaceColours.Ink : InterfaceColours.Cream);
    }
}
