using System.Numerics;

namespace Pawnhollow;

/// <summary>The price bubble above a trader.</summary>
public sealed class BoardTradingBubbleView : Element
{
    /// <summary>Offset from the trader's feet to the tip of the bubble.</summary>
    private static readonly Vector2 Above = new(0, 1.1f);

    private const double ShowTime = 0.4;
    private const double HideTime = 0.3;
    private const double ShakeTime = 0.5;

    /// <summary>Distance by which missing items shake, in canvas units.</summary>
    private const float ShakeDistance = 6;

    private readonly PriceView price;

    [Inject] private readonly AudioSystem audio = null!;

    public BoardTradingBubbleView(BoardTradingSpot spot) : base("Price of " + spot.Trader.GameObject.Name)
    {
        price = new PriceView(spot.Trader.Payments);
        Element words = spot.TradingBubbleType == TradingBubbleType.Battle
            ? new Row(10, "Battle") { new Image("interface/icons#match-ink").Sized(34, 34), price }
            : price;
        this.Holding(new Bubble(words)).Sized(0, 0).Over(spot.TradingRoot ?? spot.Trader.GameObject, Above);
        GameObject.Active = false;
    }

    /// <summary>Shows the bubble with an animation. Does nothing if the price is empty.</summary>
    public void Show()
    {
        if (price.Payments.Count == 0) return;
        Begin("effects/price");
        _ = Run(async () => await RealTween(ShowTime, Ease.BackOut, t => GameObject.Scale = new Vector2(t)));
    }

    public void Hide()
    {
        if (!IsActive) return;
        StopRoutines();
        _ = Run(async () =>
        {
            var from = GameObject.Scale.X;
            await RealTween(HideTime, Ease.BackIn, t => GameObject.Scale = new Vector2(from * (1 - t)));
            GameObject.Active = false;
        });
    }

    /// <summary>Shows the bubble and shakes the missing items.</summary>
    public void ShowMissingItems()
    {
        if (price.Payments.Count == 0) return;
        var from = IsActive ? GameObject.Scale.X : 0;
        Begin("effects/refusal");
        _ = Run(async () =>
        {
            if (from < 1) await RealTween(0.2, Ease.ExpoOut, t => GameObject.Scale = new Vector2(from + (1 - from) * t));
            GameObject.Scale = Vector2.One;
            price.Shake(ShakeDistance, ShakeTime);
        });
    }

    private void Begin(string sound)
    {
        GameObject.Active = true;
        StopRoutines();
        audio.PlayAtCamera(sound);
    }
}
