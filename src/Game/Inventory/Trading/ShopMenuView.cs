using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Shop screen: the player selects an item and pays with the golden button. The seller cheers, or shakes his head if something is missing.
/// </summary>
public sealed class ShopMenuView : Sheet
{
    private const float BetweenGoods = 260;
    private const double ChoosingTime = 0.2;

    /// <summary>Maximum horizontal offset of the pay button, so that it stays below the counter.</summary>
    private const float PayingReach = 242;

    private readonly Group stall = new("Stall");
    private readonly Group goods = new("Goods");
    private readonly Group till = new Group("Till").Sized(0, 0).At(Anchor.Middle, 0, 70);
    private readonly Image tray = new Image("tray").Sized(198, 78);
    private readonly Button pay;
    private readonly Seller seller;
    private PriceView? price;
    private bool hasLongCounter;
    private ShopGoodView? chosen;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly Screens screens = null!;

    /// <param name="seller">The seller's figure, with its feet at the position of its object.</param>
    public ShopMenuView(GameObject seller) : base("Shop screen")
    {
        this.seller = seller.Get<Seller>();
        seller.Scale = new Vector2(3.2f * Units.PixelsPerUnit);
        var face = new TouchArea();
        face.Clicked += _ => this.seller.CallIn();
        pay = new Button("answer-gold", clicked: () => _ = Run(Pay), name: "pay").Sized(290, 104).At(Anchor.Middle)
            .Holding(tray.At(Anchor.Left, 14, 3), new Image("interface/icons#swap-ink").Sized(54, 54).At(Anchor.Right, 12, 3));
        DimLayer.Colour = new SKColor(0xff, 0xea, 0xc0, 150);
        Page.Holding(
            stall.Holding(
                // Taps on the seller or the awning must not close the shop.
                new Group("Front") { Solid = true }.Sized(780, 640).At(Anchor.Middle, 0, 6).With(face),
                new Image("interface/shop#shop-posts").At(Anchor.Middle, 0, -4),
                new Group("Seller") { seller }.Sized(0, 0).At(Anchor.Middle, 0, -86),
                new Image("interface/shop#shop-awning").At(Anchor.Middle, 0, 286),
                new Image("panel") { Solid = true }.Sized(780, 268).At(Anchor.Middle, 0, -114),
                goods,
                new Group("Under the counter") { pay }.Sized(0, 0).At(Anchor.Middle, 0, -230),
                till).Sized(0, 0).For(
                wide: stall => hasLongCounter ? PlaceBelowCounters(stall) : stall.Scaled(1).At(Anchor.Middle, 24, 0),
                standard: PlaceBelowCounters,
                portrait: stall => stall.Scaled(0.84f).At(Anchor.Middle, 0, -170)),
            CreateCloseButton(isPrimary: true).At(Anchor.TopRight, 28, 27));
    }

    public IEnumerable<ShopGoodView> Goods => goods.Elements.OfType<ShopGoodView>();

    /// <summary>True while a trade is running, including its animations.</summary>
    protected override bool IsBusy => Goods.Any(good => good.Trader.Trading);

    /// <summary>Scales and lowers the stall, so that its awning is below the HUD counters.</summary>
    private static Group PlaceBelowCounters(Group stall) => stall.Scaled(0.9f).At(Anchor.Middle, 0, -50);

    /// <summary>Shows the goods and waits until the shop is closed.</summary>
    public async Task Open(IReadOnlyList<ShopOffer> offers)
    {
        hasLongCounter = Game.Scenes.All<InventoryItemCounterView>().Any(counter => counter.IsLong);
        stall.Rearrange();
        goods.GameObject.ClearChildren();
        var shown = screens.Show(this);
        for (var i = 0; i < offers.Count; i++)
        {
            var good = new ShopGoodView(offers[i], inventorySystem.GetSalesLeft(offers[i].Item), till);
            good.Touched += Choose;
            goods.Add(good.At(Anchor.Middle, BetweenGoods * (i - (offers.Count - 1) / 2f), -109));
        }
        seller.HasGoods = () => Goods.Any(good => good.Trader.HasTradesLeft);
        seller.CallIn();
        Choose(Goods.FirstOrDefault(good => good.Trader.CanTrade()) ?? Goods.FirstOrDefault(good => good.Trader.HasTradesLeft));
        await shown;
    }

    /// <summary>Keeps the pay button golden only while the player can pay. Otherwise, a tap still makes the seller shake his head.</summary>
    protected override void LateUpdate()
    {
        base.LateUpdate();
        var look = chosen?.Trader is { Trading: false } trader && !trader.CanTrade() ? "answer-word" : "answer-gold";
        if (pay.Picture != look) pay.Picture = look;
    }

    private void Choose(ShopGoodView? good)
    {
        chosen = good;
        foreach (var one in Goods) one.Chosen = one == good;
        pay.GameObject.Active = good is not null;
        price?.GameObject.DestroyNow();
        price = null;
        if (good is null) return;
        var isLong = good.Offer.Payments.Sum(payment => payment.Amount) > 5;
        tray.Add(price = new PriceView(good.Offer.Payments, isLong ? 24 : 30).At(Anchor.Middle, 0, 3));
        var (from, to) = (pay.AnchoredPosition, FindPayPosition(good));
        _ = pay.Run(async () => await Tween(ChoosingTime, Ease.QuadOut, t => pay.AnchoredPosition = from + (to - from) * t));
    }

    private static Vector2 FindPayPosition(ShopGoodView good) => new(Math.Clamp(good.AnchoredPosition.X, -PayingReach, PayingReach), 0);

    private async Task Pay()
    {
        if (IsCloseRequested || chosen is not { Trader.Trading: false } good) return;
        // Ignore taps while the button slides to another item. After a purchase, they are meant for the item that was just bought.
        if (Vector2.Distance(pay.AnchoredPosition, FindPayPosition(good)) > 1) return;
        if (!good.Trader.CanTrade())
        {
            seller.Fail();
            price?.Shake(6, 0.5);
            await good.Trader.TradeFailure();
            return;
        }
        seller.Trade();
        await good.Trader.Trade();
        // The player may have selected another item meanwhile.
        if (!IsCloseRequested && chosen == good && !good.Trader.HasTradesLeft) Choose(Goods.FirstOrDefault(other => other.Trader.HasTradesLeft));
    }
}
