using System.Numerics;

namespace Pawnhollow;

/// <summary>A slip of paper over a trader with its price. What the child has lies on it already; what is missing is a hole.</summary>
public sealed class BoardTradingBubbleView : Element
{
    private const int InRow = 5;
    private const float PlaceSize = 28;

    /// <summary>The tip of the paper over the feet of the trader.</summary>
    private static readonly Vector2 Above = new(0, 1.1f);

    private readonly BoardTradingSpot spot;
    private readonly Grid price = new(InRow, 4);
    private readonly List<Element> gaps = [];
    private int seen;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    public BoardTradingBubbleView(BoardTradingSpot spot) : base("Price")
    {
        this.spot = spot;
        this.Holding(new Bubble(price)).Sized(0, 0).Over(spot.TradingRoot ?? spot.Trader.Thing, Above);
        Thing.Active = false;
    }

    /// <summary>Seconds in which it pops up.</summary>
    public double ShowDuration { get; init; } = 0.4;

    public Ease ShowEase { get; init; } = Ease.BackOut;

    public double HideDuration { get; init; } = 0.3;

    public Ease HideEase { get; init; } = Ease.BackIn;

    public double WrongShakeDuration { get; init; } = 0.5;

    /// <summary>In canvas units.</summary>
    public float WrongShakeAmplitude { get; init; } = 6;

    public AudioEvent? AudioShow { get; init; } = new("effects/price");

    public AudioEvent? AudioWrong { get; init; } = new("effects/refusal");

    /// <summary>Pops up with the price as it is for the child now.</summary>
    public void Show()
    {
        Begin(AudioShow);
        _ = Run(async () => await RealTween(ShowDuration, ShowEase, t => Thing.Scale = new Vector2(t)));
    }

    public void Hide()
    {
        if (!IsActive) return;
        StopRoutines();
        _ = Run(async () =>
        {
            var from = Thing.Scale.X;
            await RealTween(HideDuration, HideEase, t => Thing.Scale = new Vector2(from * (1 - t)));
            Thing.Active = false;
        });
    }

    /// <summary>The holes in it shake: so much is missing.</summary>
    public void Wrong()
    {
        var from = IsActive ? Thing.Scale.X : 0;
        Begin(AudioWrong);
        _ = Run(async () =>
        {
            if (from < 1) await RealTween(0.2, Ease.ExpoOut, t => Thing.Scale = new Vector2(from + (1 - from) * t));
            Thing.Scale = Vector2.One;
            foreach (var gap in gaps.DefaultIfEmpty(price)) _ = gap.Shake(WrongShakeAmplitude, WrongShakeDuration);
        });
    }

    /// <summary>Coins that fly to their counter meanwhile also come to lie here.</summary>
    protected override void Step()
    {
        if (seen != Seen()) Refresh();
    }

    private int Seen() => spot.Trader.Payments.Sum(payment => Math.Min(inventorySystem.GetSeenAmount(payment.Item), payment.Amount));

    private void Begin(AudioEvent? sound)
    {
        Thing.Active = true;
        StopRoutines();
        Refresh();
        if (sound is not null) audio?.PlayAtCamera(sound);
    }

    private void Refresh()
    {
        seen = Seen();
        gaps.Clear();
        while (price.Thing.Children.Count > 0) price.Thing.Children[^1].DestroyNow();
        foreach (var payment in spot.Trader.Payments)
        {
            var held = inventorySystem.GetSeenAmount(payment.Item);
            for (var i = 0; i < payment.Amount; i++)
            {
                var place = i < held ? new Image(payment.Item.Body!) { KeepsShape = true } : new Image("place-gap");
                price.Add(place.Sized(PlaceSize, PlaceSize));
                if (i >= held) gaps.Add(place);
            }
        }
    }
}
