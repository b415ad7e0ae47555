using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Scenes;

/// <summary>
/// Columns of two counting blocks, of which one comes from below and one from above. Their numbers make ten, and so high is the
/// window: where they meet, the wall steps up and down.
/// </summary>
/// <param name="blocks">The pictures of the blocks from 1 to 9, each as many squares high as its number.</param>
public sealed class BlockWall(IReadOnlyList<string> blocks) : Group("Wall")
{
    /// <summary>How many blocks of 1 are as high as the window.</summary>
    private const int Ten = 10;

    private const float SlideTime = 0.15f;

    /// <summary>So much later than its left neighbour a column begins.</summary>
    private const float Delay = SlideTime / 6;

    /// <summary>How far the columns sway while they wait, so that the child does not take the wall for a picture that is stuck.</summary>
    private const float Sway = 0.05f;

    /// <summary>Fills the joints of columns that are closed, so that nothing shines through between round corners.</summary>
    private static readonly SKColor Mortar = new(0x2c, 0x5f, 0x58);

    private readonly List<int> lower = [];
    private float[] closed = [];
    private int firstSeen;
    private double waitsSince;

    /// <summary>What one hears when a lower block of 1 to 9 meets the upper one: so the wall plays the tune of its steps.</summary>
    public IReadOnlyList<string> Sounds { get; init; } = [];

    public float Volume { get; init; } = 0.05f;

    /// <summary>The numbers of the lower blocks, from left to right.</summary>
    public IReadOnlyList<int> Lower => lower;

    /// <summary>How long the whole wall takes to close or to open. It does not wait for columns out of sight.</summary>
    public float Duration => lower.Count == 0 ? 0 : (lower.Count - 1 - firstSeen) * Delay + SlideTime;

    /// <summary>Puts up new columns, out of sight.</summary>
    public void Build()
    {
        var window = Game.Display.CanvasSize;
        var half = Ten / 2 * window.X / window.Y;
        var count = 2 * (int)MathF.Ceiling(Math.Max(half, Ten * Ten / 4 / half)) + 2;
        firstSeen = Math.Max(0, count / 2 - (int)MathF.Ceiling(half));
        lower.Clear();
        var step = Game.Random.Float() >= 0.5f ? 1 : -1;
        var number = Game.Random.Int(1, Ten);
        for (var i = 0; i < count; i++)
        {
            if (number >= Ten - 1) step = -1;
            if (number <= 1) step = 1;
            number += step;
            lower.Add(number);
        }
        closed = new float[count];
    }

    /// <summary>Closes it as far as it is after so many seconds.</summary>
    public void Close(float seconds, Ease ease)
    {
        waitsSince = Game.Display.Now;
        for (var i = 0; i < closed.Length; i++)
        {
            var before = closed[i];
            closed[i] = Way(i, seconds, ease);
            if (before < 1 && closed[i] >= 1 && i >= firstSeen && Sounds.Count > 0) Game.Sounds.Play(Sounds[lower[i] - 1], Volume);
        }
    }

    /// <inheritdoc cref="Close"/>
    public void Open(float seconds, Ease ease)
    {
        for (var i = 0; i < closed.Length; i++) closed[i] = 1 - Way(i, seconds, ease);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var window = Game.Display.Size;
        var middle = FromScreen(new Vector2(window.Width, window.Height) / 2);
        var unit = Game.Display.CanvasSize.Y / Ten;
        canvas.Translate(middle.X, -middle.Y);
        canvas.Scale(unit);
        using var mortar = new SKPaint { Color = Mortar };
        var waited = (float)(Game.Display.Now - waitsSince);
        for (var i = 0; i < closed.Length; i++)
        {
            if (closed[i] <= 0) continue;
            var left = i - closed.Length / 2f - 0.5f;
            if (closed[i] >= 1) canvas.DrawRect(left, -Ten / 2, 1.02f, Ten, mortar);
            var (down, up) = (lower[i], Ten - lower[i]);
            var sway = Math.Min(waited, 1) * Sway * closed[i] * MathF.Sin(5 * waited - 0.7f * i);
            Block(up, SKRect.Create(left, sway - Ten / 2 - up * (1 - closed[i]), 1, up));
            Block(down, SKRect.Create(left, sway + Ten / 2 - down * closed[i], 1, down));
        }

        void Block(int number, SKRect place) => Game.Content.Get<Picture>(blocks[number - 1]).Draw(canvas, place, SKColors.White, opacity);
    }

    private float Way(int column, float seconds, Ease ease)
    {
        var elapsed = Math.Clamp(seconds - Math.Max(0, column - firstSeen) * Delay, 0, SlideTime);
        return Math.Clamp(Interpolation.Interpolate(0, 1, elapsed, SlideTime, ease), 0, 1);
    }
}
