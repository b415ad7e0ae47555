using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Exchanges things with the child on a board. A trade happens whole or not at all, and at once; what is seen afterwards only shows
/// it. The child trades by stepping on a <see cref="BoardTradingSpot"/>.
/// </summary>
[Stored("BoardTrader")]
public class BoardTrader : Component
{
    /// <summary>How long each thing flies to the trader.</summary>
    private const double PaymentTime = 0.35;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly BoardPieceItemSystem boardPieceItemSystem = null!;

    private int tradeCount;
    private List<InFlightItems> paid = [];
    private List<InFlightItems> sold = [];
    private Vector2 sellRootOriginalScale = Vector2.One;

    /// <summary>How often it has traded.</summary>
    [Stored("tradeCount")]
    public int TradeCount
    {
        get => tradeCount;
        set
        {
            tradeCount = value;
            if (SellRoot is not null) SellRoot.Active = HasTradesLeft;
            Restored.Raise();
        }
    }

    /// <summary>It has been loaded, and may have nothing left to trade.</summary>
    public event Action? Restored;

    /// <summary>How often it can trade in all.</summary>
    public int TradeMultiplicity { get; init; } = int.MaxValue;

    /// <summary>How often the child could not trade.</summary>
    public int TradeFailureCount { get; private set; }

    public IReadOnlyList<TradeRequirement> Payments { get; init; } = [];

    public List<TradeOutput> Sells { get; init; } = [];

    /// <summary>Where payments land; without it nothing is seen of them.</summary>
    public GameObject? PaymentRoot { get; init; }

    /// <summary>What bursts out there after each payment.</summary>
    public Func<GameObject>? PaymentParticles { get; init; }

    /// <summary>Shows the goods, as long as there are any.</summary>
    public GameObject? SellRoot { get; init; }

    /// <summary>What bursts out there with each of the goods.</summary>
    public Func<GameObject>? SellParticles { get; init; }

    public bool Trading { get; private set; }

    /// <summary>All payments have landed, and the child sees what it gets.</summary>
    public bool IsHandingOver { get; private set; }

    /// <summary>Where the child trades, as the <see cref="ItemLedger"/> call it.</summary>
    public string Place { get => field.Length > 0 ? field : ItemLedger.SourceIdOf(GameObject); init; } = "";

    /// <summary>Whether something is left to trade here. A door, for example, trades only once.</summary>
    public bool HasTradesLeft => TradeCount < TradeMultiplicity;

    /// <summary>Whether something will be left after the next trade.</summary>
    public bool WillHaveTradesLeft => TradeCount + 1 < TradeMultiplicity;

    /// <summary>Whether the child has all that it asks for.</summary>
    public bool AreTradeRequirementsSatisfied()
    {
        var inventory = inventorySystem.Inventory;
        return HasTradesLeft && Payments.GroupBy(payment => payment.Item).All(same =>
            inventory.ContainsLayer(same.Key.ItemType) && inventory.Count(same.Key) >= same.Sum(payment => payment.Amount));
    }

    /// <summary>Whether the child can pay, and has room for what it gets.</summary>
    public bool CanTrade() => AreTradeRequirementsSatisfied() && inventorySystem.Inventory.CanExchange(Taken(), Given());

    /// <summary>
    /// Takes what the child pays, and gives it what it gets. The caller has asked <see cref="CanTrade"/> before. What the inventory refuses fails
    /// and changes nothing.
    /// </summary>
    public virtual async Task Trade()
    {
        var (taken, given) = (Taken(), Given());
        inventorySystem.BeginTransaction();
        try
        {
            inventorySystem.Inventory.Exchange(taken, given);
            foreach (var (item, amount) in taken) inventorySystem.ItemLedger.Record(Place, item.Name, -amount);
            foreach (var (item, amount) in given) inventorySystem.ItemLedger.Record(Place, item.Name, amount);
            tradeCount++;
            Exchanged();
        }
        finally
        {
            inventorySystem.EndTransaction();
        }
        Trading = true;
        // The counters show the old amounts until what is paid and sold has flown to its place.
        paid = PaymentRoot is null ? [] : taken.ConvertAll(one => inventorySystem.DeferDisplay(one.Item, -one.Amount));
        sold = SellRoot is null ? [] : given.ConvertAll(one => inventorySystem.DeferDisplay(one.Item, one.Amount));
        // The child may trade again before this has been shown to its end.
        InFlightItems[] own = [.. paid, .. sold];
        try
        {
            if (PaymentRoot is not null) await TradePaymentAnimation(PaymentRoot, taken);
            IsHandingOver = true;
            await HandOver();
        }
        finally
        {
            IsHandingOver = false;
            foreach (var items in own) items.Dispose();
            Trading = false;
        }
    }

    /// <summary>Called when the child stands there and can't trade.</summary>
    public virtual async Task TradeFailure()
    {
        TradeFailureCount++;
        await Frame();
    }

    /// <summary>Called when the child comes near.</summary>
    public virtual Task TradeEnterSensor() => Task.CompletedTask;

    /// <summary>Called when the child goes away.</summary>
    public virtual Task TradeExitSensor() => Task.CompletedTask;

    protected override void OnCreated()
    {
        if (SellRoot is null) return;
        sellRootOriginalScale = SellRoot.Scale;
        SellRoot.Active = HasTradesLeft;
    }

    /// <summary>Called for each payment that lands, with its number from 1 on.</summary>
    protected virtual void PaymentLanded(Item item, int number)
    {
    }

    /// <summary>Called when the child has paid and owns what it gets, though nothing of it is seen yet.</summary>
    protected virtual void Exchanged()
    {
    }

    /// <summary>Shows what the child gets, after all payments have landed.</summary>
    protected virtual Task HandOver() => SellRoot is null || Sells.Count == 0 ? Task.CompletedTask : TradeSellAnimation(SellRoot);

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

    private List<(Item Item, int Amount)> Taken() =>
        [.. Payments.Where(payment => payment.RemoveFromInventory).Select(payment => (payment.Item, payment.Amount))];

    private List<(Item Item, int Amount)> Given() => Sells.ConvertAll(output => (output.Item, output.Amount));
}
