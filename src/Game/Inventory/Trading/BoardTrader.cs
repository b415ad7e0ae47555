using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Exchanges items with the player on a board, triggered by a <see cref="BoardTradingSpot"/>. The inventory changes at once, completely or
/// not at all; the animations follow.
/// </summary>
[Stored("BoardTrader")]
public class BoardTrader : Component
{
    /// <summary>Flight time of each payment item, in seconds.</summary>
    private const double PaymentTime = 0.35;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly BoardPieceItemSystem boardPieceItemSystem = null!;

    private int tradeCount;
    private List<InFlightItems> paid = [];
    private List<InFlightItems> sold = [];
    private Vector2 sellRootOriginalScale = Vector2.One;

    /// <summary>Number of completed trades.</summary>
    [Stored("tradeCount")]
    public int TradeCount
    {
        get => tradeCount;
        set
        {
            tradeCount = value;
            RefreshGoods();
        }
    }

    /// <summary>Raised when <see cref="HasTradesLeft"/> may have changed without a trade, as when a save is loaded.</summary>
    public event Action? Refreshed;

    /// <summary>Maximum number of trades.</summary>
    public int TradeMultiplicity { get; init; } = int.MaxValue;

    /// <summary>Number of failed attempts to trade.</summary>
    public int TradeFailureCount { get; private set; }

    public IReadOnlyList<TradeRequirement> Payments { get; init; } = [];

    public List<TradeOutput> Sells { get; init; } = [];

    /// <summary>Where payments land. If null, payments are not animated.</summary>
    public GameObject? PaymentRoot { get; init; }

    /// <summary>Creates the particles shown after each kind of payment item.</summary>
    public Func<GameObject>? PaymentParticles { get; init; }

    /// <summary>Displays the goods. Inactive when no trades are left.</summary>
    public GameObject? SellRoot { get; init; }

    /// <summary>Creates the particles shown with each kind of sold item.</summary>
    public Func<GameObject>? SellParticles { get; init; }

    public bool Trading { get; private set; }

    /// <summary>True from the landing of the last payment until the sold items have been shown.</summary>
    public bool IsDelivering { get; private set; }

    /// <summary>Source ID for the <see cref="ItemLedger"/>. By default the ID under which this object is saved.</summary>
    public string SourceId { get => field.Length > 0 ? field : ItemLedger.SourceIdOf(GameObject); init; } = "";

    /// <summary>False when <see cref="TradeMultiplicity"/> is reached. A door, for example, trades only once.</summary>
    public virtual bool HasTradesLeft => TradeCount < TradeMultiplicity;

    /// <summary>Whether there will be trades left after the next one.</summary>
    public bool WillHaveTradesLeft => TradeCount + 1 < TradeMultiplicity;

    /// <summary>Whether trades are left and the player owns all required items.</summary>
    public bool AreTradeRequirementsSatisfied()
    {
        var inventory = inventorySystem.Inventory;
        return HasTradesLeft && Payments.GroupBy(payment => payment.Item).All(same =>
            inventory.ContainsLayer(same.Key.ItemType) && inventory.Count(same.Key) >= same.Sum(payment => payment.Amount));
    }

    /// <summary>Whether the player can pay and the inventory has room for the sold items.</summary>
    public bool CanTrade() => AreTradeRequirementsSatisfied() && inventorySystem.Inventory.CanExchange(GetPaidItems(), GetSoldItems());

    /// <summary>
    /// Exchanges the items and plays the animations. Check <see cref="CanTrade"/> first: if the inventory refuses an item, this throws and
    /// changes nothing.
    /// </summary>
    public virtual async Task Trade()
    {
        var (taken, given) = (GetPaidItems(), GetSoldItems());
        inventorySystem.BeginTransaction();
        try
        {
            inventorySystem.Inventory.Exchange(taken, given);
            foreach (var (item, amount) in taken) inventorySystem.ItemLedger.Record(SourceId, item.Name, -amount);
            foreach (var (item, amount) in given) inventorySystem.ItemLedger.Record(SourceId, item.Name, amount);
            tradeCount++;
            Exchanged();
        }
        finally
        {
            inventorySystem.EndTransaction();
        }
        Trading = true;
        // The counters change only when a paid item takes off or a sold item arrives.
        paid = PaymentRoot is null ? [] : taken.ConvertAll(one => inventorySystem.DeferDisplay(one.Item, -one.Amount));
        sold = SellRoot is null ? [] : given.ConvertAll(one => inventorySystem.DeferDisplay(one.Item, one.Amount));
        // The player may start the next trade during these animations, which replaces both fields.
        InFlightItems[] inFlight = [.. paid, .. sold];
        try
        {
            if (PaymentRoot is not null) await TradePaymentAnimation(PaymentRoot, taken);
            IsDelivering = true;
            await DeliverItems();
        }
        finally
        {
            IsDelivering = false;
            foreach (var items in inFlight) items.Dispose();
            Trading = false;
        }
    }

    /// <summary>Called when the player wants to trade and can't.</summary>
    public virtual async Task TradeFailure()
    {
        TradeFailureCount++;
        await Frame();
    }

    /// <summary>Called when the player enters the sensor area.</summary>
    public virtual Task TradeEnterSensor() => Task.CompletedTask;

    /// <summary>Called when the player leaves the sensor area.</summary>
    public virtual Task TradeExitSensor() => Task.CompletedTask;

    /// <summary>Shows the goods if trades are left, and hides them otherwise.</summary>
    protected void RefreshGoods()
    {
        if (SellRoot is not null) SellRoot.Active = HasTradesLeft;
        Refreshed.Raise();
    }

    protected override void OnCreated()
    {
        if (SellRoot is null) return;
        sellRootOriginalScale = SellRoot.Scale;
        SellRoot.Active = HasTradesLeft;
    }

    /// <summary>Called when a payment item lands, with its number, starting at 1.</summary>
    protected virtual void PaymentLanded(Item item, int number)
    {
    }

    /// <summary>Called when the inventory has changed, before any animation.</summary>
    protected virtual void Exchanged()
    {
    }

    /// <summary>Animates the sold items after all payments have landed.</summary>
    protected virtual Task DeliverItems() => SellRoot is null || Sells.Count == 0 ? Task.CompletedTask : TradeSellAnimation(SellRoot);

    private async Task TradePaymentAnimation(GameObject root, List<(Item Item, int Amount)> taken)
    {
        for (var i = 0; i < taken.Count; i++)
        {
            var (item, amount) = taken[i];
            await boardPieceItemSystem.SpawnAndPay(
                item, root.WorldPosition, amount, PaymentTime, number => PaymentLanded(item, number), paid[i]);
            Burst(PaymentParticles, root.WorldPosition);
        }
    }

    private async Task TradeSellAnimation(GameObject root)
    {
        await Seconds(0.3);
        root.Active = false;
        for (var i = 0; i < sold.Count; i++)
        {
            Burst(SellParticles, root.WorldPosition);
            await boardPieceItemSystem.SpawnAndPickUp(Sells[i].Item, root.WorldPosition, Sells[i].Amount, sold[i], root.Scale.X);
        }
        if (!HasTradesLeft || !root.IsAlive) return;
        root.Active = true;
        _ = Run(async () => await Tween(1, Ease.BackOut, t => root.Scale = sellRootOriginalScale * t));
    }

    private void Burst(Func<GameObject>? particles, Vector2 place)
    {
        if (particles?.Invoke() is not { } burst) return;
        burst.Position = place;
        burst.IgnoresPause = IsInRealTime;
        GameObject.Scene.Add(burst);
    }

    private List<(Item Item, int Amount)> GetPaidItems() =>
        [.. Payments.Where(payment => payment.RemoveFromInventory).Select(payment => (payment.Item, payment.Amount))];

    private List<(Item Item, int Amount)> GetSoldItems() => Sells.ConvertAll(output => (output.Item, output.Amount));
}
