using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Shows a thing and how many there are. When the number changes it grows for a moment.</summary>
public class CounterView : View
{
    [Child] private readonly Label countText = null!;
    [Child] private readonly Image itemImage = null!;
    private Vector2 originalScale;
    private SKColor originalColour;

    public int Count
    {
        get;
        set
        {
            field = value;
            if (countText is not null) countText.Text = value.ToString(CultureInfo.InvariantCulture);
        }
    }

    public Picture? Item
    {
        get;
        set
        {
            field = value;
            if (itemImage is not null) itemImage.Picture = value;
        }
    }

    /// <summary>How much larger it grows.</summary>
    public float Growth { get; init; } = 0.1f;

    public double GrowthTime { get; init; } = 0.2;

    public Ease GrowthEase { get; init; } = Ease.ExpoOut;

    /// <summary>Between the beginning of the one and that of the other.</summary>
    public double WaitTime { get; init; } = 0.2;

    public double ShrinkTime { get; init; } = 0.2;

    public Ease ShrinkEase { get; init; } = Ease.ExpoOut;

    /// <summary>What flies up from the number when it doesn't go down.</summary>
    public Func<GameObject>? Burst { get; init; }

    /// <summary>How far from the number it begins, in the world.</summary>
    public Vector2 BurstOffset { get; init; }

    /// <summary>Shows another number, in this colour for a moment.</summary>
    public async Task UpdateCounterAnimation(int amount, SKColor colour)
    {
        var isMore = amount >= Count;
        var large = originalScale.X + Growth;
        countText.Colour = colour;
        var growing = GameObject.Scale(large, GrowthTime, GrowthEase);
        Count = amount;
        if (isMore && Burst is not null)
        {
            var burst = Burst();
            GameObject.Add(burst);
            burst.WorldPosition = countText.GameObject.WorldPosition + BurstOffset;
        }
        await RealSeconds(WaitTime);
        await growing;
        await GameObject.Scale(originalScale.X, ShrinkTime, ShrinkEase, large);
        countText.Colour = originalColour;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        (originalScale, originalColour) = (GameObject.Scale, countText.Colour);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        (Count, Item) = (Count, Item);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        (GameObject.Scale, countText.Colour) = (originalScale, originalColour);
    }
}
