namespace Pawnhollow;

/// <summary>
/// A stall on a board with a seller in it. With several offers it has a counter of its own on the screen, where the child chooses.
/// </summary>
[Stored("BoardShop")]
public sealed class BoardShop : BoardTrader
{
    [Self] private readonly BoardObjectRenderer renderer = null!;
    [Child] private readonly Seller seller = null!;
    [Inject(Optional = true)] private readonly ShopMenuView? menu = null;
    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    private bool isOpen;

    /// <summary>What the child can choose from; without any, it buys what the stall sells by stepping there.</summary>
    public IReadOnlyList<ShopOffer> Offers { get; init; } = [];

    /// <summary>All that is drawn of it: a child who touches the seller or his roof wants to come to the counter.</summary>
    public Area? Front { get; init; }

    /// <summary>The place before its counter.</summary>
    internal Cell? Entry { get; set; }

    public override async Task Trade()
    {
        if (Offers.Count > 0 && menu is not null)
        {
            // He stands behind that counter now.
            (renderer.Alpha, isOpen) = (0, true);
            try
            {
                await menu.Open(Offers);
            }
            finally
            {
                (renderer.Alpha, isOpen) = (1, false);
            }
            return;
        }
        seller.Trade();
        await base.Trade();
    }

    public override Task TradeFailure()
    {
        seller.Fail();
        return base.TradeFailure();
    }

    public override Task TradeEnterSensor()
    {
        seller.CallIn();
        return Task.CompletedTask;
    }

    public override Task TradeExitSensor()
    {
        seller.CallOut();
        return Task.CompletedTask;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (Front is null) return;
        var touches = new TouchArea(Front);
        touches.Pressed += touch => Come(touch.Clicks);
        GameObject.Add(touches);
    }

    protected override void OnStarted()
    {
        seller.HasGoods = () => HasTradesLeft;
        if (!HasTradesLeft) seller.Sleep();
        else if (SellRoot is not null && Sells.Count > 0) LayOut(Sells[0].Item, SellRoot);
    }

    /// <summary>Without a counter one sees what it sells first. Only its picture lies there: nobody can pick it up.</summary>
    private void LayOut(Item item, GameObject root)
    {
        if (item.ItemTemplate is not { } template)
        {
            Game.Log.Warn($"{this} sells {item.Name}, of which there is nothing to see on a board.");
            return;
        }
        foreach (var part in template().Children.ToArray())
        {
            part.Position = default;
            root.Add(part);
        }
    }

    /// <summary>Leads the child's piece to the counter. One that stands there already needs no step.</summary>
    private void Come(int clicks)
    {
        if (Entry is not { } entry || GameObject.FindAbove<Board>() is not { } board) return;
        var isThere = players?.Player.IfAlive()?.BoardPiece.Cell == entry;
        if (!isThere) board.Touch(entry.Centre, clicks);
        else if (Offers.Count > 0 && !isOpen) _ = Run(Trade);
    }
}
