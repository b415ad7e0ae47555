using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Shows the picture and the count of an item. <see cref="UpdateCounterAnimation"/> changes the count with a pulse.</summary>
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

    /// <summary>Added to the scale during the pulse.</summary>
    public float Growth { get; init; } = 0.1f;

    public double GrowthTime { get; init; } = 0.2;

    public Ease GrowthEase { get; init; } = Ease.ExpoOut;

    /// <summary>Seconds from the start of growing to the earliest start of shrinking.</summary>
    public double WaitTime { get; init; } = 0.2;

    public double ShrinkTime { get; init; } = 0.2;

    public Ease ShrinkEase { get; init; } = Ease.ExpoOut;

    /// <summary>Creates an effect at the number, shown when the count does not go down.</summary>
    public Func<GameObject>? Burst { get; init; }

    /// <summary>Offset of the <see cref="Burst"/> effect from the number, in world units.</summary>
    public Vector2 BurstOffset { get; init; }

    /// <summary>Changes the count with a pulse. The number has the given colour meanwhile.</summary>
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
