using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Scenes;

/// <summary>
/// Wall of coloured counting blocks that covers the screen. In each column a lower and an upper block meet; their numbers add up to ten,
/// the height of the window.
/// </summary>
/// <param name="blocks">Names of the pictures for the blocks 1 to 9. Each is as many squares high as its number.</param>
public sealed class BlockWall(IReadOnlyList<string> blocks) : Group("Wall")
{
    /// <summary>Number of squares from the lower to the upper edge of the window. A block is as many squares high as its number.</summary>
    private const int Rows = 10;

    private const float SlideTime = 0.15f;

    /// <summary>Delay between the start of a column and that of the next one, in seconds.</summary>
    private const float Delay = SlideTime / 6;

    /// <summary>Distance by which the columns sway while they wait, so that the wall does not look like a frozen screen.</summary>
    private const float Sway = 0.05f;

    /// <summary>Colour behind closed columns, so that nothing shows through between the round corners.</summary>
    private static readonly SKColor Mortar = new(0x2c, 0x5f, 0x58);

    /// <summary>The lower block of each column, from left to right: its number, 1 to 9, which is also its height in squares.</summary>
    private readonly List<int> lower = [];
    private float[] closed = [];
    private int firstVisible;
    private double closeTime;

    /// <summary>Sounds for the lower blocks 1 to 9, played when a column closes. Together they play a tune.</summary>
    public IReadOnlyList<string> Sounds { get; init; } = [];

    public float Volume { get; init; } = 0.05f;

    /// <summary>Duration of closing or opening the wall, in seconds. Columns to the left of the window take no time.</summary>
    public float Duration => lower.Count == 0 ? 0 : (lower.Count - 1 - firstVisible) * Delay + SlideTime;

    /// <summary>Creates new random columns, all open.</summary>
    public void Build()
    {
        var window = Game.Display.CanvasSize;
        var half = Rows / 2 * window.X / window.Y;
        var count = 2 * (int)MathF.Ceiling(Math.Max(half, Rows * Rows / 4 / half)) + 2;
        firstVisible = Math.Max(0, count / 2 - (int)MathF.Ceiling(half));
        lower.Clear();
        var step = Game.Random.Float() >= 0.5f ? 1 : -1;
        var number = Game.Random.Int(1, Rows);
        for (var i = 0; i < count; i++)
        {
            if (number >= Rows - 1) step = -1;
            if (number <= 1) step = 1;
            number += step;
            lower.Add(number);
        }
        closed = new float[count];
    }

    /// <summary>Sets the columns to their positions at this time after closing began.</summary>
    public void Close(float seconds, Ease ease)
    {
        closeTime = Game.Display.Now;
        for (var i = 0; i < closed.Length; i++)
        {
            var before = closed[i];
            closed[i] = GetProgress(i, seconds, ease);
            if (before < 1 && closed[i] >= 1 && i >= firstVisible && Sounds.Count > 0) Game.Sounds.Play(Sounds[lower[i] - 1], Volume);
        }
    }

    /// <summary>Sets the columns to their positions at this time after opening began.</summary>
    public void Open(float seconds, Ease ease)
    {
        for (var i = 0; i < closed.Length; i++) closed[i] = 1 - GetProgress(i, seconds, ease);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var window = Game.Display.Size;
        var middle = FromScreen(new Vector2(window.Width, window.Height) / 2);
        // If the window has become wider since the columns were built, larger blocks still hide all of it.
        var unit = Math.Max(Game.Display.CanvasSize.Y / Rows, Game.Display.CanvasSize.X / (closed.Length - 1));
        canvas.Translate(middle.X, -middle.Y);
        canvas.Scale(unit);
        using var mortar = new SKPaint { Color = Mortar };
        var waited = (float)(Game.Display.Now - closeTime);
        for (var i = 0; i < closed.Length; i++)
        {
            if (closed[i] <= 0) continue;
            var left = i - closed.Length / 2f - 0.5f;
            if (closed[i] >= 1) canvas.DrawRect(left, -Rows / 2, 1.02f, Rows, mortar);
            var (down, up) = (lower[i], Rows - lower[i]);
            var sway = Math.Min(waited, 1) * Sway * closed[i] * MathF.Sin(5 * waited - 0.7f * i);
            Block(up, SKRect.Create(left, sway - Rows / 2 - up * (1 - closed[i]), 1, up));
            Block(down, SKRect.Create(left, sway + Rows / 2 - down * closed[i], 1, down));
        }

        void Block(int number, SKRect place) => Game.Content.Get<Picture>(blocks[number - 1]).Draw(canvas, place, SKColors.White, opacity);
    }

    private float GetProgress(int column, float seconds, Ease ease)
    {
        var elapsed = Math.Clamp(seconds - Math.Max(0, column - firstVisible) * Delay, 0, SlideTime);
        return Math.Clamp(Interpolation.Interpolate(0, 1, elapsed, SlideTime, ease), 0, 1);
    }
}
