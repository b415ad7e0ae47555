using System.Numerics;

namespace Pawnhollow;

/// <summary>The price bubble above a trader.</summary>
public sealed class BoardTradingBubbleView : Element
{
    /// <summary>Offset from the trader's feet to the tip of the bubble.</summary>
    private static readonly Vector2 Above = new(0, 1.1f);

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

    /// <summary>Duration of the animation that shows the bubble, in seconds.</summary>
    public double ShowDuration { get; init; } = 0.4;

    public Ease ShowEase { get; init; } = Ease.BackOut;

    public double HideDuration { get; init; } = 0.3;

    public Ease HideEase { get; init; } = Ease.BackIn;

    public double WrongShakeDuration { get; init; } = 0.5;

    /// <summary>Distance by which missing items shake, in canvas units.</summary>
    public float WrongShakeAmplitude { get; init; } = 6;

    /// <summary>Raised by <see cref="Show"/>. If the bubble appears because items are missing, only <see cref="Shaking"/> is raised.</summary>
    public event Action? Showing;

    /// <summary>Raised when the bubble begins to disappear.</summary>
    public event Action? Hiding;

    /// <summary>Raised when the missing items begin to shake.</summary>
    public event Action? Shaking;

    /// <summary>Shows the bubble with an animation, by default that of the properties. Does nothing if the price is empty.</summary>
    public void Show(double? duration = null, Ease? ease = null)
    {
        if (price.Payments.Count == 0) return;
        Begin("effects/price");
        Showing.Raise();
        _ = Run(async () => await RealTween(duration ?? ShowDuration, ease ?? ShowEase, t => GameObject.Scale = new Vector2(t)));
    }

    public void Hide(double? duration = null, Ease? ease = null)
    {
        if (!IsActive) return;
        Hiding.Raise();
        StopRoutines();
        _ = Run(async () =>
        {
            var from = GameObject.Scale.X;
            await RealTween(duration ?? HideDuration, ease ?? HideEase, t => GameObject.Scale = new Vector2(from * (1 - t)));
            GameObject.Active = false;
        });
    }

    /// <summary>Shows the bubble and shakes the missing items.</summary>
    public void ShowMissingItems(double? duration = null, float? amplitude = null)
    {
        if (price.Payments.Count == 0) return;
        var from = IsActive ? GameObject.Scale.X : 0;
        Begin("effects/refusal");
        _ = Run(async () =>
        {
            if (from < 1) await RealTween(0.2, Ease.ExpoOut, t => GameObject.Scale = new Vector2(from + (1 - from) * t));
            GameObject.Scale = Vector2.One;
            Shaking.Raise();
            price.Shake(amplitude ?? WrongShakeAmplitude, duration ?? WrongShakeDuration);
        });
    }

    private void Begin(string sound)
    {
        GameObject.Active = true;
        StopRoutines();
        audio.PlayAtCamera(sound);
    }
}
