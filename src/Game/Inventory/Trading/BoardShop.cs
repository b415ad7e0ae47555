namespace Pawnhollow;

/// <summary>A shop on a board with a seller. If it has <see cref="Offers"/>, the player selects one on the shop screen.</summary>
[Stored("BoardShop")]
public sealed class BoardShop : BoardTrader
{
    [Self] private readonly BoardObjectRenderer renderer = null!;
    [Child] private readonly Seller seller = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject(Optional = true)] private readonly ShopMenuView? menu = null;
    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    private bool isOpen;
    private bool hadTradesLeft;

    /// <summary>
    /// The offers of the shop screen. If empty, the player buys <see cref="BoardTrader.Sells"/> by entering the trading spot.
    /// </summary>
    public IReadOnlyList<ShopOffer> Offers { get; init; } = [];

    /// <summary>The touch area. A tap on any part of the stall sends the player's piece to the trading spot.</summary>
    public Area? Front { get; init; }

    /// <summary>Whether the player can buy any of the goods. Otherwise the seller sleeps and the shop stays closed.</summary>
    public override bool HasTradesLeft => base.HasTradesLeft
        && Offers.Select(offer => offer.Item).Concat(Sells.Select(output => output.Item)).Any(item => inventorySystem.GetSalesLeft(item) > 0);

    /// <summary>The cell of the trading spot.</summary>
    internal Cell? Entry { get; set; }

    public override async Task Trade()
    {
        if (Offers.Count > 0 && menu is not null)
        {
            isOpen = true;
            menu.VisibleChanged += HideStall;
            try
            {
                await menu.Open(Offers);
            }
            finally
            {
                menu.VisibleChanged -= HideStall;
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
        touches.Pressed += touch => SendPlayer(touch.Clicks);
        GameObject.Add(touches);
    }

    protected override void OnStarted()
    {
        seller.HasGoods = () => HasTradesLeft;
        hadTradesLeft = HasTradesLeft;
        if (!hadTradesLeft) seller.Sleep();
        if (SellRoot is not null && Sells.Count > 0) DisplayItem(Sells[0].Item, SellRoot);
    }

    /// <summary>Closes or opens the shop when the inventory has changed, for example because the player has bought the last item.</summary>
    protected override void Update()
    {
        if (isOpen || Trading || HasTradesLeft == hadTradesLeft) return;
        hadTradesLeft = !hadTradesLeft;
        if (!hadTradesLeft) seller.Sleep();
        RefreshGoods();
    }

    /// <summary>Hides the stall on the board while the shop screen shows the same one. It is back before the screen fades out.</summary>
    private void HideStall(bool isShopOpen) => renderer.Alpha = isShopOpen ? 0 : 1;

    /// <summary>Displays the sold item on a stall without a shop screen. Uses only its visible parts, so it can't be picked up.</summary>
    private void DisplayItem(Item item, GameObject root)
    {
        if (item.ItemTemplate is not { } template)
        {
            Game.Log.Warn($"{this} sells {item.Name}, which has no ItemTemplate. The stall shows no goods.");
            return;
        }
        foreach (var part in template().Children.ToArray())
        {
            part.Position = default;
            root.Add(part);
        }
    }

    /// <summary>
    /// Sends the player's piece to the trading spot. If it is there already, opens the shop screen, unless everything is sold.
    /// </summary>
    private void SendPlayer(int clicks)
    {
        if (Entry is not { } entry || GameObject.FindAbove<Board>() is not { } board) return;
        var isThere = players?.Player?.BoardPiece.Cell == entry;
        if (!isThere) board.Touch(entry.Centre, clicks);
        else if (Offers.Count > 0 && !isOpen && HasTradesLeft) _ = Run(Trade);
    }
}
