using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Shows the subtitles of a film on a dark background that fits the text.</summary>
public sealed class SubtitleDisplayer : Element
{
    private const float FontSize = 34;
    private const float SmallestSize = 20;
    private const float Corners = 18;

    /// <summary>Line height relative to the font size.</summary>
    private const float LineHeight = 1.25f;

    /// <summary>Maximum number of lines.</summary>
    private const int Lines = 2;

    private static readonly SKColor Ground = new(0x4a, 0x26, 0x38, 214);

    private readonly Label textField = new(fontSize: FontSize) { Colour = InterfaceColours.Cream, SmallestSize = SmallestSize };
    private SubtitleBlock? currentSubtitle;

    public SubtitleDisplayer() : base("Subtitles")
    {
        Touchable = false;
        Add(textField.At(Anchor.Middle));
        GameObject.Active = false;
    }

    /// <summary>Subtitles of the film; null shows nothing.</summary>
    public Subtitles? Subtitles { get; set; }

    /// <summary>How much wider and higher the background is than the text.</summary>
    public Vector2 Padding { get; init; } = new(56, 26);

    /// <summary>Maximum width of the text.</summary>
    public float Widest
    {
        get;
        set
        {
            field = value;
            Fit();
        }
    } = 1000;

    /// <param name="elapsed">Playback position in seconds.</param>
    public void UpdateForTime(double elapsed)
    {
        if (Subtitles is null) return;
        var subtitle = Subtitles.GetForTime(elapsed);
        if (subtitle is not null && subtitle == currentSubtitle) return;
        currentSubtitle = subtitle;
        textField.Text = subtitle?.Text ?? "";
        GameObject.Active = textField.Text.Length > 0;
        Fit();
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        using var paint = new SKPaint { Color = Ground.WithAlpha((byte)(Ground.Alpha * opacity)), IsAntialias = true };
        canvas.DrawRoundRect(box, Corners, Corners, paint);
    }

    /// <summary>Fits the background to the text. Shrinks long texts until they fit in two lines.</summary>
    private void Fit()
    {
        if (!GameObject.Active) return;
        textField.Sized(Widest, MathF.Ceiling(Lines * LineHeight * FontSize));
        var size = textField.UsedSize;
        var used = new Vector2(Math.Min(Widest, textField.PreferredWidth * size / FontSize), textField.LineCount * size * LineHeight);
        this.Sized(used.X + Padding.X, used.Y + Padding.Y);
    }
}
