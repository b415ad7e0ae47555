/*
 * Trades, frees prisoners and captures pieces in a game with a small inventory, and checks what
 * the player holds afterwards. The constructor binds the inventory and the item system to the game
 * before a test adds its traders, and xUnit creates a new instance for each case, so every case
 * starts with nothing held. Give and Jail prepare the starting state. Actions are started on the
 * main thread, and the test then steps or waits, because trades and flying items need game time to
 * finish.
 */
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Traders, prisoners and pieces that bring items, without rendering.</summary>
public sealed class TraderTests : IDisposable
{
    private static readonly ItemType Coins = new("Coins") { Multiplicity = 99 };
    /// <summary>
    /// At most two of one kind of piece can be held, which the jail test uses to fill the
    /// inventory.
    /// </summary>
    private static readonly ItemType Pieces = new("Pieces") { Multiplicity = 2 };
    private static readonly Item Coin = new("coin", Coins);
    private static readonly Item Crown = new("crown", Coins);
    /// <summary>
    /// Static fields are initialized in the order of the text, and Piece reads Pieces, so that
    /// field must stay above this one.
    /// </summary>
    private static readonly ChessPiece Rook = Piece("rook");
    private static readonly ChessPiece Knight = Piece("knight");

    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());
    private readonly InventorySystem system = new(new InventorySystemSettings(new Inventory("Test",
        new InventoryLayer("Coins", Coins, new Slot(2, 1)), new InventoryLayer("Pieces", Pieces, new Slot(2, 1)))));

    public TraderTests()
    {
        game.Game.Services.Bind(system);
        var items = new BoardPieceItemSystem();
        // The same object is bound as a service and added to the scene below, so that it also
        // takes part in the frames.
        game.Game.Services.Bind(items).As<IRewardService>();
        game.Add(new GameObject("Items", items));
    }

    private Inventory Inventory => system.Inventory;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The price is three coins. Two coins are too few, and with three coins and two rooks there is
    /// no room for a third rook. Both failures must leave coins and rooks as they were.
    /// </summary>
    [Theory]
    [InlineData(3, 0, true, "0 coins, 1 rooks")]
    [InlineData(2, 0, false, "2 coins, 0 rooks")]
    [InlineData(3, 2, false, "3 coins, 2 rooks")]
    public void BoardJail_opens_only_with_enough_coins_and_free_space(int coins, int rooks, bool isFreed, string left)
    {
        var jail = Jail(Rook);
        Give(Coin, coins);
        Give(Rook, rooks);
        Assert.Equal(isFreed, jail.CanTrade());
        game.RunOnMainThread(() => _ = jail.Run(jail.CanTrade() ? jail.Trade : jail.TradeFailure));
        game.Wait(2);
        Assert.Equal(left, $"{Inventory.Count(Coin)} coins, {Inventory.Count(Rook)} rooks");
        Assert.Equal((isFreed, isFreed, isFreed ? 0 : 1), (jail.Open, jail.GameObject.Get<BoardPiece>().Walkable, jail.TradeFailureCount));
        // No case allows another trade: a freed prisoner can be sold only once, and in the other
        // cases the reason for the refusal remains.
        Assert.False(jail.CanTrade());
        game.ExpectNoFailures();
    }

    /// <summary>
    /// The expected amount is the minimum plus one for each open jail, so a minimum of 1 and one
    /// open jail give 2 rooks. Pieces are only added up to that amount: two held rooks stay two,
    /// although only one is required.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0, 1, 0, 1)]
    [InlineData(1, 1, 0, 2)]
    [InlineData(1, 0, 2, 2)]
    public void RestorePieceLoss_returns_one_piece_for_each_open_jail(int least, int freed, int held, int expected)
    {
        foreach (var number in Enumerable.Range(0, 2)) Jail(Rook).Open = number < freed;
        Give(Rook, held);
        game.Add(new GameObject("Restore", new RestorePieceLoss { MinPieceCountAtLevelStart = least }));
        game.Step();
        Assert.Equal(expected, Inventory.Count(Rook));
        game.ExpectNoFailures();
    }

    [Fact]
    public void RestorePieceLoss_counts_each_kind_of_piece_separately()
    {
        Jail(Rook).Open = true;
        Jail(Knight).Open = true;
        // This knight's jail stays closed. Counting all open jails together would give two of a
        // kind instead of one each.
        Jail(Knight);
        game.Add(new GameObject("Restore", new RestorePieceLoss()));
        game.Step();
        Assert.Equal((1, 1), (Inventory.Count(Rook), Inventory.Count(Knight)));
        game.ExpectNoFailures();
    }

    [Fact]
    public void RestorePieceLoss_rejects_jails_with_different_pieces()
    {
        var restore = new RestorePieceLoss { JailDoors = [Jail(Rook), Jail(Knight)] };
        Assert.Throws<InvalidOperationException>(restore.AddPiecesIfJailsAreOpen);
    }

    [Fact]
    public void BoardPieceItemSpawner_gives_crown_once_and_then_coins()
    {
        var spawner = new BoardPieceItemSpawner { SpawnItem = Crown, ItemFallingBack = Coin, ItemFallingBackSpawnMultiplicity = 2 };
        game.Add(new GameObject("Enemy", new BoardPiece(), spawner));
        Assert.Equal("1 0", Capture());
        // The second undo has nothing left to take back and must change nothing. After it, the
        // crown can be won again.
        game.RunOnMainThread(spawner.Undo);
        game.RunOnMainThread(spawner.Undo);
        Assert.Equal("0 0", Held());
        // The first capture gives the crown, the next two give one coin each, and the fourth gives
        // nothing because the limit of two coins is reached.
        Assert.Equal(["1 0", "1 1", "1 2", "1 2"], Enumerable.Range(0, 4).Select(_ => Capture()));
        game.ExpectNoFailures();

        string Held() => $"{Inventory.Count(Crown)} {Inventory.Count(Coin)}";

        string Capture()
        {
            game.RunOnMainThread(() => _ = spawner.Run(() => spawner.OnEaten(spawner.GameObject.Get<BoardPiece>(), null!)));
            game.Wait(1);
            return Held();
        }
    }

    /// <summary>After paying, the player can move on, and return while the purchased items are still flying.</summary>
    [Fact]
    public void Displayed_amounts_are_correct_after_two_quick_trades()
    {
        var trader = new BoardTrader
        {
            Payments = [new TradeRequirement(Coin, 2)],
            Sells = [new TradeOutput(Rook)],
            PaymentRoot = new GameObject("Lock"),
            SellRoot = new GameObject("Goods"),
        };
        game.Add(new GameObject("Stall", trader) { trader.PaymentRoot, trader.SellRoot });
        Give(Coin, 5);
        for (var times = 0; times < 2; times++)
        {
            game.RunOnMainThread(() => _ = trader.Run(trader.Trade));
            // Two frames are too short for the items to arrive, so the second trade starts while
            // those of the first are still moving. At the end, 5 - 2 * 2 = 1 coin and two rooks
            // must be displayed.
            game.Step(2);
        }
        game.Wait(5);
        Assert.Equal((1, 2), (system.GetDisplayedAmount(Coin), system.GetDisplayedAmount(Rook)));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Seller_lands_where_it_stood_after_repeated_calls()
    {
        var seller = new Seller();
        game.Add(new GameObject("Seller", seller));
        for (var taps = 0; taps < 3; taps++)
        {
            // Each call comes while the seller is still moving. If a call took the current
            // position as the place to land, the seller would end up away from its start.
            game.RunOnMainThread(seller.CallIn);
            game.Wait(0.1);
        }
        Assert.NotEqual(default, seller.GameObject.Position);
        game.Wait(1);
        Assert.Equal(default, seller.GameObject.Position);
    }

    private static ChessPiece Piece(string name) => new(name, Pieces) { Id = name[..1], RendererTemplate = "pieces/" + name };

    private BoardJail Jail(ChessPiece prisoner)
    {
        // Both the trade and the failed attempt are run on jails made here, with one sale allowed
        // for each jail.
        var jail = new BoardJail { Payments = [new TradeRequirement(Coin, 3)], Sells = [new TradeOutput(prisoner)], TradeMultiplicity = 1 };
        game.Add(new GameObject("Jail", new BoardPiece(), jail)
        {
            new GameObject("Figure", new Animator(new("Closed"), new("Opening"), new("Locked"))),
        });
        return jail;
    }

    private void Give(Item item, int amount)
    {
        // Zero means that the case starts without the item, so nothing is added.
        if (amount > 0) game.RunOnMainThread(() => Inventory.AddItem(item, amount));
    }
}
