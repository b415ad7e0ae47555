using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// A thing on the counter of a shop with its price below. Its place stays empty when the child can't have another one.
/// </summary>
public sealed class ShopGoodView : Control
{
    private const double ChoosingTime = 0.2;
    private const float FootHeight = 80;

    private static readonly SKColor TooDear = new(0xe7, 0xd0, 0xa4);
    private static readonly SKSize Room = new(150, 130);

    private readonly Image picture = new Image().At(Anchor.Bottom, 0, FootHeight);
    private readonly Image slip = new("paper");
    private readonly PriceView price;
    private float chosen;

    /// <param name="offer">What it is.</param>
    /// <param name="left">How many of it the child can still have.</param>
    /// <param name="till">Where payments land.</param>
    public ShopGoodView(ShopOffer offer, int left, Element till) : base(offer.Item.Name)
    {
        Offer = offer;
        var isLong = offer.Payments.Sum(payment => payment.Amount) > 5;
        price = new PriceView(offer.Payments, isLong ? 22 : 26);
        this.Sized(198, 218).Holding(
            picture,
            slip.At(Anchor.Top, 0, 218 - FootHeight + (isLong ? 12 : 22)).Holding(price.At(Anchor.Middle, 0, 2)));
        Trader = new BoardTrader
        {
            Payments = offer.Payments,
            Sells = [new TradeOutput(offer.Item)],
            TradeMultiplicity = left,
            PaymentRoot = till.GameObject,
            // No record tells what a stall has sold, so each of its goods is a place of its own.
            Place = $"shop/{offer.Item.Name}",
            SellRoot = picture.GameObject,
        };
        GameObject.Add(Trader);
    }

    public ShopOffer Offer { get; }

    /// <summary>Who exchanges it.</summary>
    public BoardTrader Trader { get; }

    /// <summary>Stands on gold. Its price has gone to the golden button.</summary>
    public bool Chosen
    {
        get;
        set
        {
            field = value;
            slip.GameObject.Active = !value && Trader.HasTradesLeft;
        }
    }

    public event Action<ShopGoodView>? Touched;

    protected override bool IsRecordable => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        // It is a picture of the size that it has on a board, grown to fill its room: so it can fly off as it stands there.
        picture.Picture = Offer.Item.Body is { } body ? Game.Content.Get<Picture>(body) : null;
        var own = picture.Picture?.Box.Size ?? Room;
        var size = new SKSize(own.Width * Offer.Item.Size, own.Height * Offer.Item.Size);
        picture.Sized(size.Width, size.Height);
        picture.GameObject.Scale = new Vector2(Math.Min(Room.Width / size.Width, Room.Height / size.Height));
        slip.Sized(price.Width + 36, price.Height + 24);
        Chosen = false;
    }

    protected override void OnActivated()
    {
        if (Trader.HasTradesLeft) Touched.Raise(this);
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        slip.Tint = price.IsTooHigh ? TooDear : SKColors.White;
        var change = (float)(Game.Clock.RealDelta / ChoosingTime);
        chosen = Math.Clamp(Chosen ? chosen + change : chosen - change, 0, 1);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var foot = box.Bottom - FootHeight;
        Show("effects/glow", 230, 230, foot - 40, 0.7f * chosen);
        Show("interface/kit#seat-of-empty", 110, 34, foot, 1 - chosen);
        Show("interface/kit#seat-of-chosen", 120, 42, foot, chosen);

        void Show(string name, float width, float height, float y, float strength)
        {
            if (strength <= 0) return;
            var place = SKRect.Create(box.MidX - width / 2, y - height / 2, width, height);
            Game.Content.Get<Picture>(name).Draw(canvas, place, SKColors.White, opacity * strength);
        }
    }
}
