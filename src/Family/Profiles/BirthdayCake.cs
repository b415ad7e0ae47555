using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A cake with one candle per year. Above 12, a single thick candle stands for all.</summary>
public sealed class BirthdayCake : Group
{
    private const int MaxCandles = 12;

    /// <summary>Distance from the bottom of the cake to the foot of a candle in the back row.</summary>
    private const float CandleHeight = 118;

    /// <summary>How much lower every second candle stands, in the front row.</summary>
    private const float FrontRowOffset = 7;
    private const float MaxRowWidth = 240;
    private const float MaxSpacing = 39;

    private static readonly string[] Colours = ["candle", "candle-green", "candle-gold", "candle-blue"];
    private readonly Group backRow = new("Candles behind");
    private readonly Group frontRow = new("Candles before");
    private int? candleCount;

    public BirthdayCake() : base("Cake") => this.Sized(380, 230).Holding(
        new Image("interface/family#cake").Sized(380, 144).At(Anchor.Bottom), backRow, frontRow);

    public int Years
    {
        get;
        set
        {
            field = value;
            var count = value > MaxCandles ? 1 : Math.Max(0, value);
            if (candleCount == count && value <= MaxCandles) return;
            ShowCandles(count, isOne: value > MaxCandles);
        }
    }

    private void ShowCandles(int count, bool isOne)
    {
        var previousCount = isOne ? null : candleCount;
        candleCount = isOne ? null : count;
        backRow.GameObject.ClearChildren();
        frontRow.GameObject.ClearChildren();
        var spacing = Math.Min(MaxSpacing, MaxRowWidth / Math.Max(1, count - 1));
        for (var i = 0; i < count; i++)
        {
            var isNew = previousCount is { } old && i >= old;
            var candle = new Image($"interface/family#{Colours[i % Colours.Length]}")
                .At(Anchor.Bottom, (i - (count - 1) / 2f) * spacing, CandleHeight - i % 2 * FrontRowOffset);
            candle.Pivot = Anchor.Bottom;
            candle.Sized(isOne ? 52 : 29, isOne ? 112 : 88);
            (i % 2 == 0 ? backRow : frontRow).Add(candle);
            if (isNew) _ = candle.Run(async () => await RealTween(0.2, Ease.BackOut, t => candle.GameObject.Scale = new Vector2(t)));
        }
    }
}
