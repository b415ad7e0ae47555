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

    /// <summary>What the child can choose from; without any, it buys what the stall sells by stepping there.</summary>
    public IReadOnlyList<ShopOffer> Offers { get; init; } = [];

    public override async Task Trade()
    {
        if (Offers.Count > 0 && menu is not null)
        {
            // He stands behind that counter now.
            renderer.Alpha = 0;
            await menu.Open(Offers);
            renderer.Alpha = 1;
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

    protected override void Started()
    {
        seller.HasGoods = () => IsTradeMultiplicable;
        if (!IsTradeMultiplicable) seller.Sleep();
    }
}
