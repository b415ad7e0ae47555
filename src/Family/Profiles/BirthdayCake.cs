using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>A cake with a candle for each year. From 13 on one thick candle stands for all.</summary>
public sealed class BirthdayCake : Group
{
    private const int MaxCandles = 12;

    /// <summary>The candles stand in the icing, one a little before the other.</summary>
    private const float Icing = 118;
    private const float BetweenRows = 7;
    private const float Across = 240;
    private const float Apart = 39;

    private static readonly string[] Colours = ["candle", "candle-green", "candle-gold", "candle-blue"];
    private readonly Group behind = new("Candles behind");
    private readonly Group before = new("Candles before");
    private int? lit;

    public BirthdayCake() : base("Cake") => this.Sized(380, 230).Holding(
        new Image("interface/family#cake").Sized(380, 144).At(Anchor.Bottom), behind, before);

    public int Years
    {
        get;
        set
        {
            field = value;
            var count = value > MaxCandles ? 1 : Math.Max(0, value);
            if (lit == count && value <= MaxCandles) return;
            Light(count, isOne: value > MaxCandles);
        }
    }

    private void Light(int count, bool isOne)
    {
        var before = isOne ? null : lit;
        lit = isOne ? null : count;
        behind.GameObject.ClearChildren();
        this.before.GameObject.ClearChildren();
        var apart = Math.Min(Apart, Across / Math.Max(1, count - 1));
        for (var i = 0; i < count; i++)
        {
            var isNew = before is { } old && i >= old;
            var candle = new Image($"interface/family#{Colours[i % Colours.Length]}").At(Anchor.Bottom, (i - (count - 1) / 2f) * apart, Icing - i % 2 * BetweenRows);
            candle.Pivot = Anchor.Bottom;
            candle.Sized(isOne ? 52 : 29, isOne ? 112 : 88);
            (i % 2 == 0 ? behind : this.before).Add(candle);
            if (isNew) _ = candle.Run(async () => await RealTween(0.2, Ease.BackOut, t => candle.GameObject.Scale = new Vector2(t)));
        }
    }
}
