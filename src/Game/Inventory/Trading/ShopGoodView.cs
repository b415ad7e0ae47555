using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>An item in a shop with its price below. Its place stays empty when the player can't buy another one.</summary>
public sealed class ShopGoodView : Control
{
    private const double ChoosingTime = 0.2;
    private const float FootHeight = 80;

    private static readonly SKColor UnaffordableTint = new(0xe7, 0xd0, 0xa4);
    private static readonly SKSize Room = new(150, 130);

    private readonly Image picture = new Image().At(Anchor.Bottom, 0, FootHeight);
    private readonly Image slip = new("paper");
    private readonly PriceView price;
    private float chosen;

    /// <param name="offer">The item and its price.</param>
    /// <param name="left">How many more of the item the player can buy.</param>
    /// <param name="till">Element where payments land.</param>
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
            // Stalls do not save their sales, so each item gets a source ID of its own for the ledger.
            SourceId = $"shop/{offer.Item.Name}",
            SellRoot = picture.GameObject,
        };
        GameObject.Add(Trader);
    }

    public ShopOffer Offer { get; }

    public BoardTrader Trader { get; }

    /// <summary>Whether it is selected: highlighted, with its price on the pay button instead of below it.</summary>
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
        // Use the size on a board and scale it up to fill the space, so that the fly animation can start from here.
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
        slip.Tint = price.IsMissingItems ? UnaffordableTint : SKColors.White;
        var change = (float)(Game.Clock.RealDelta / ChoosingTime);
        chosen = Math.Clamp(Chosen ? chosen + change : chosen - change, 0, 1);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var foot = box.Bottom - FootHeight;
        Show("effects/glow", 230, 230, foot - 40, 0.7f * chosen);
        Show("interface/kit#seat-of-empty", 110, 34, foot, 1 - chosen);
        Show("interface/kit#seat-of-chosen", 120, 42, foot, chosen);
        DrawFocusFrame(canvas, box, opacity);

        void Show(string name, float width, float height, float y, float strength)
        {
            if (strength <= 0) return;
            var place = SKRect.Create(box.MidX - width / 2, y - height / 2, width, height);
            Game.Content.Get<Picture>(name).Draw(canvas, place, SKColors.White, opacity * strength);
        }
    }
}
