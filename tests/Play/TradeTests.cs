using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

/// <summary>Collecting, paying and freeing friends on a board, by taps.</summary>
public sealed class TradeTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);
    private readonly BoardPiece king;
    private readonly LeaderModeRules world;
    private readonly InventorySystem inventory;

    public TradeTests()
    {
        var scene = game.Load(new FirstTrades());
        king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        world = scene.Find<LeaderModeRules>()!;
        inventory = scene.Services.Get<InventorySystem>();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Coins_open_door_and_free_piece_from_jail()
    {
        game.Wait(0.5);
        game.SavePicture("trade-1-start");
        Walk("7,2 6,2");
        game.Wait(0.25);
        game.SavePicture("trade-2-coin");
        Walk("6,3");
        game.Wait(1.5);
        game.SavePicture("trade-3-two-coins");
        Walk("5,2");
        game.Wait(0.4);
        game.SavePicture("trade-4-too-dear");
        Walk("5,3 5,4");
        game.Wait(1.5);
        Assert.Equal(3, Count("coin"));
        Walk("5,3");
        game.Tap(new Cell(5, 2));
        game.Until(() => king.Cell == new Cell(5, 2));
        game.Wait(0.8);
        game.SavePicture("trade-5-paying");
        game.Until(() => world.PlayerTurn);
        game.SavePicture("trade-6-open");
        Walk("4,2 3,2 2,3 3,2 2,2");
        game.SavePicture("trade-7-free");
        game.Wait(1);
        game.SavePicture("trade-8-rook");
        Assert.Equal((0, 1), (Count("coin"), Count("rook")));
        game.ExpectNoFailures();
    }

    /// <summary>A stall without a counter sells when the player steps onto its cell. A door can require a key without taking it.</summary>
    [Fact]
    public void Stall_sells_at_its_cell_and_shown_key_is_not_spent()
    {
        var scene = game.Load(new MoreTrades());
        var (king, world) = (scene.Find<BoardPiecePlayer>()!.BoardPiece, scene.Find<LeaderModeRules>()!);
        var bag = scene.Services.Get<InventorySystem>().Inventory;
        game.Wait(0.5);
        game.SavePicture("trade-10-stall");
        Go("5,0 6,0 7,0 7,1");
        game.Wait(3);
        Assert.Equal("1 acorn, 0 coin, 1 key", Held());
        game.SavePicture("trade-11-bought");
        Go("6,1 5,1");
        game.Wait(0.5);
        game.SavePicture("trade-12-fight");
        Go("4,0 3,1");
        game.Wait(2);
        Assert.Equal("1 acorn, 0 coin, 1 key", Held());
        Assert.True(scene.Find<BoardDoor>()!.Open);
        game.ExpectNoFailures();

        string Held() => string.Join(", ", new[] { "acorn", "coin", "key" }.Select(name => $"{bag.Count(game.Game.Content.Get<Item>(name))} {name}"));

        void Go(string cells)
        {
            foreach (var cell in cells.Split(' ').Select(one => one.Split(',')).Select(one => new Cell(int.Parse(one[0]), int.Parse(one[1]))))
            {
                game.Until(() => world.PlayerTurn);
                game.Tap(cell);
                game.Until(() => king.Cell == cell);
            }
            game.Until(() => world.PlayerTurn);
        }
    }

    [Fact]
    public void All_price_bubbles_of_door_close_after_payment()
    {
        var legend = new BoardLegend().Ground('.', "beach/sand").Object('K', "Leader")
            .Object('D', "beach/door", definition => definition.With("price", "3 coins")).Object('$', "beach/price-3");
        var scene = game.Load(new BoardScene(legend.Read("Castle", ".$.\n.KD\n.$.") with { Rules = "World" }) { HasHud = true });
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        scene.Services.Get<InventorySystem>().Inventory.AddItem(game.Game.Content.Get<Item>("coin"), 5);
        game.Wait(0.5);
        var prices = scene.Services.Get<BoardTradingSpotSystem>().Bubbles;
        Assert.Equal(2, prices.Count);
        // Prices must also be visible if the piece has not walked to its cell, as after opening a save.
        Assert.All(prices.Values, price => Assert.True(price.IsActive));
        game.Tap(new Cell(0, 1));
        game.Until(() => king.Cell == new Cell(0, 1));
        game.Wait(1);
        game.Tap(new Cell(1, 2));
        game.Until(() => king.Cell == new Cell(1, 2));
        game.Wait(3);
        game.SavePicture("trade-9-two-prices");
        Assert.All(prices.Values, price => Assert.False(price.IsActive));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Tap_in_piece_bar_switches_player_piece()
    {
        Give("rook", 3);
        game.Wait(1);
        game.Tap("r");
        Assert.Equal("r", king.PieceName);
        game.Wait(0.3);
        game.SavePicture("bar-1-rook");
        Walk("10,2");
        game.Tap("k");
        Assert.Equal("k", king.PieceName);

        var seat = game.Game.Input.Find("r")!.Value;
        game.Game.Input.Press(seat);
        game.Step();
        for (var i = 1; i <= 20; i++)
        {
            game.Game.Input.Move(seat - new System.Numerics.Vector2(0, 12 * i));
            game.Step();
        }
        game.SavePicture("bar-2-held");
        Assert.NotNull(king.GameObject.Scene.Roots.FirstOrDefault(gameObject => gameObject.Name == "r"));
        game.Game.Input.Release(seat - new System.Numerics.Vector2(0, 240));
        game.Step(2);
        Assert.Null(king.GameObject.Scene.Roots.FirstOrDefault(gameObject => gameObject.Name == "r"));
        game.ExpectNoFailures();
    }

    /// <summary>Two fingers drag two pieces out of the piece bar at once, or the same piece.</summary>
    [Theory]
    [InlineData("k", "r")]
    [InlineData("r", "r")]
    public void Pieces_dragged_by_two_fingers_leave_no_objects(string one, string other)
    {
        Give("rook", 1);
        game.Wait(1);
        var scene = king.GameObject.Scene;
        var before = scene.Roots.Count(gameObject => gameObject.Name is "k" or "r" or "Spot");
        var seats = new[] { game.Game.Input.Find(one)!.Value, game.Game.Input.Find(other)!.Value };
        for (var finger = 1; finger <= 2; finger++)
        {
            game.Game.Input.Press(seats[finger - 1], finger);
            game.Step();
            for (var i = 1; i <= 10; i++)
            {
                game.Game.Input.Move(seats[finger - 1] - new System.Numerics.Vector2(60 * finger, 25 * i), finger);
                game.Step();
            }
        }
        game.SavePicture($"bar-two-fingers-{one}{other}");
        for (var finger = 1; finger <= 2; finger++)
        {
            game.Game.Input.Release(seats[finger - 1] - new System.Numerics.Vector2(60 * finger, 250), finger);
            game.Step(2);
        }
        Assert.Equal(before, scene.Roots.Count(gameObject => gameObject.Name is "k" or "r" or "Spot"));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Found_card_is_collected_and_found_outfit_is_worn()
    {
        game.Tap(new Cell(8, 1));
        game.Wait(2);
        game.SavePicture("find-1-card");
        game.Tap("seen");
        game.Wait(0.3);
        game.SavePicture("find-2-card-to-bag");
        game.Until(() => world.PlayerTurn);
        Walk("8,2 7,3");
        game.Tap(new Cell(8, 4));
        game.Wait(1.2);
        game.SavePicture("find-3-outfit");
        game.Wait(2.8);
        game.SavePicture("find-4-bag");
        game.Wait(1);
        game.SavePicture("find-5-worn");
        game.Wait(2);
        game.Tap("close");
        game.Wait(0.5);
        game.SavePicture("find-6-on-board");
        Assert.Equal((1, 1), (Count("card-rook"), Count("outfit-pirate")));
        var prisoner = game.Game.Scenes.Active!.Find<BoardJail>()!.GameObject.Descendant("Prisoner")!;
        Assert.Equal("pirate", prisoner.Get<Puppet>().Outfit);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Shop_sells_only_what_can_be_paid_and_carried()
    {
        Give("coin", 8);
        Walk("9,2 10,2");
        game.Wait(1.5);
        game.SavePicture("shop-1-stall");
        game.Tap(new Cell(11, 2));
        game.Until(() => king.Cell == new Cell(11, 2));
        game.Wait(1);
        game.SavePicture("shop-2-counter");
        game.Tap("outfit-gardener");
        game.Wait(0.5);
        game.Tap("pay");
        game.Wait(1.2);
        game.SavePicture("shop-3-paying");
        game.Wait(6);
        game.SavePicture("shop-4-bought");
        game.Tap("knight");
        game.Wait(0.3);
        game.Tap("pay");
        game.Wait(0.25);
        game.SavePicture("shop-5-too-dear");
        // Gold would invite children to try again and again.
        Assert.False(IsPayGolden());
        game.Wait(2);
        Assert.Equal((3, 1, 0), (Count("coin"), Count("outfit-gardener"), Count("knight")));

        Give("coin", 6);
        game.Step();
        Assert.True(IsPayGolden());
        game.Tap("pay");
        game.Wait(5);
        Give("coin", 90);
        Give("knight", 9);
        game.Tap("pay");
        game.Wait(2);
        Assert.Equal((90, 10), (Count("coin"), Count("knight")));
        // After closing the bag, the shop still has its own close button, and the menu button does not cover it.
        game.Tap("bag");
        game.Wait(1);
        game.SavePicture("shop-6-bag");
        game.Tap("close");
        game.Wait(1);
        game.SavePicture("shop-7-after-bag");
        Assert.Null(game.Game.Input.Find("menu"));
        // Tapping the seller is harmless.
        game.Tap(new System.Numerics.Vector2(660, 280));
        game.Wait(1);
        game.Tap("close");
        game.Until(() => world.PlayerTurn);
        game.ExpectNoFailures();

        bool IsPayGolden() => game.Game.Scenes.Active!.All<Button>().Single(button => button.GameObject.Name == "pay").Picture == "answer-gold";
    }

    [Theory]
    [InlineData("square", 960, 720)]
    [InlineData("upright", 720, 1280)]
    public void Shop_can_be_used_in_square_and_upright_window(string shape, int width, int height)
    {
        game.Game.Display.Resize(width, height);
        Give("coin", 8);
        Walk("9,2 10,2");
        game.Tap(new Cell(11, 2));
        game.Until(() => king.Cell == new Cell(11, 2));
        game.Wait(1);
        game.SavePicture("shop-" + shape);
        game.Tap("outfit-gardener");
        game.Wait(0.5);
        game.Tap("pay");
        game.Wait(1.2);
        game.SavePicture("shop-paying-" + shape);
        // One tap closes the shop, but only after the animation has shown where the outfit goes.
        game.Tap("close");
        game.Wait(0.5);
        Assert.Null(game.Game.Input.Find("close"));
        Assert.False(world.PlayerTurn);
        game.Until(() => world.PlayerTurn);
        Assert.Equal((3, 1), (Count("coin"), Count("outfit-gardener")));
        // After the shop the bag opens, and the player's piece wears the new outfit.
        game.Wait(2.5);
        game.SavePicture("shop-worn-" + shape);
        game.Until(() => king.GameObject.FindBelow<Puppet>()!.Outfit == "gardener");
        game.Wait(2);
        game.Tap("close");
        game.Wait(0.5);
        Assert.Null(game.Game.Input.Find("close"));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Bag_stays_closed_after_shop_if_new_outfit_is_worn()
    {
        Give("coin", 8);
        Walk("9,2 10,2");
        game.Tap(new Cell(11, 2));
        game.Until(() => king.Cell == new Cell(11, 2));
        game.Wait(1);
        game.Tap("outfit-gardener");
        game.Wait(0.5);
        game.Tap("pay");
        game.Wait(6);
        game.Tap("bag");
        game.Wait(1);
        game.Tap(ItemDefinitions.Outfits);
        game.Wait(0.5);
        game.SavePicture("shop-bag-coats");
        game.Tap("1,0");
        game.Until(() => king.GameObject.FindBelow<Puppet>()!.Outfit == "gardener");
        game.Wait(2);
        game.Tap("close");
        game.Wait(1);
        game.Tap("close");
        game.Wait(1);
        Assert.Null(game.Game.Input.Find("close"));
        game.ExpectNoFailures();
    }

    /// <summary>The bag, which shows a new outfit, only opens after the shop. Nothing would tell the player later that the outfit is there.</summary>
    /// <param name="seconds">The outfit still flies into the bag, or is there already.</param>
    [Theory]
    [InlineData(2)]
    [InlineData(6)]
    public void Bought_outfit_is_worn_after_game_closes_in_shop(double seconds)
    {
        Give("coin", 8);
        Walk("9,2 10,2");
        OpenShop();
        game.Tap("outfit-gardener");
        game.Wait(0.5);
        game.Tap("pay");
        game.Wait(seconds);
        game.Load("Title");
        var outfits = game.Load(new FirstTrades()).Services.Get<BoardPieceOutfitterSystem>();
        Assert.Equal("outfit-gardener", outfits.Outfit.Name);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Closing_shop_sells_nothing_to_second_finger()
    {
        Give("coin", 20);
        Walk("9,2 10,2");
        OpenShop();
        var (close, pay) = (game.Game.Input.Find("Shop screen/Page/close")!.Value, game.Game.Input.Find("pay")!.Value);
        game.Game.Input.Press(close, 1);
        game.Game.Input.Press(pay, 2);
        game.Step();
        game.Game.Input.Release(close, 1);
        game.Game.Input.Release(pay, 2);
        game.Wait(4);
        Assert.Equal(20, Count("coin"));
        game.ExpectNoFailures();
    }

    /// <summary>Otherwise, the next tap on the pay button would buy something else.</summary>
    [Fact]
    public void Shop_keeps_item_that_player_selects_during_purchase()
    {
        Give("coin", 20);
        Walk("9,2 10,2");
        OpenShop();
        game.Tap("outfit-gardener");
        game.Wait(0.5);
        game.Tap("pay");
        game.Wait(1);
        var goods = game.Game.Scenes.Active!.All<ShopGoodView>().ToArray();
        var last = goods.Last(good => good.Trader.HasTradesLeft);
        game.Tap(last.GameObject.Name);
        game.Until(() => !goods.Any(good => good.Trader.Trading));
        game.Wait(0.5);
        Assert.Equal(last.Offer.Item, goods.Single(good => good.Chosen).Offer.Item);
    }

    /// <summary>Children tap the button until the item is in the bag. Then the button slides to the next item.</summary>
    [Fact]
    public void Tap_on_pay_button_buys_nothing_while_it_slides()
    {
        Give("coin", 20);
        Walk("9,2 10,2");
        OpenShop();
        game.Tap("outfit-gardener");
        game.Wait(0.5);
        var (goods, pay) = (game.Game.Scenes.Active!.All<ShopGoodView>().ToArray(), game.Game.Input.Find("pay")!.Value);
        game.Tap(pay);
        game.Until(() => goods.Single(good => good.Chosen).Trader.HasTradesLeft && !goods.Any(good => good.Trader.Trading));
        game.Tap(pay);
        game.Wait(3);
        Assert.Equal((15, 1), (Count("coin"), Count("outfit-gardener")));
        game.ExpectNoFailures();
    }

    /// <summary>The first tap closes the card. Below it is the shop, with another item for sale.</summary>
    [Fact]
    public void Repeated_taps_that_close_new_card_buy_nothing()
    {
        Give("coin", 20);
        Walk("9,2 10,2");
        OpenShop();
        game.Tap("card-bishop");
        game.Wait(0.5);
        game.Tap("pay");
        game.Until(() => game.Game.Input.Find("seen") is not null);
        game.Wait(0.6);
        var lowerHalf = game.Game.Input.Find("seen")!.Value + new System.Numerics.Vector2(0, 30);
        for (var taps = 0; taps < 4; taps++)
        {
            game.Tap(lowerHalf);
            game.Wait(0.6);
        }
        Assert.Equal((17, 1, 0), (Count("coin"), Count("card-bishop"), Count("knight")));
        game.ExpectNoFailures();
    }

    /// <summary>A shop without anything for the player does not open, whether the player walks there or taps it.</summary>
    [Fact]
    public void Sold_out_shop_stays_closed_until_player_can_own_more()
    {
        var shop = game.Game.Scenes.Active!.Find<BoardShop>()!;
        var seller = shop.GameObject.AllBelow<Seller>().Single().GameObject.Get<Animator>();
        Give("coin", 20);
        Give("card-bishop", 1);
        Give("outfit-gardener", 1);
        Give("knight", 9);
        Walk("9,2 10,2");
        OpenShop();
        game.Tap("pay");
        game.Wait(6);
        game.Tap("close");
        game.Wait(1);
        Assert.Equal((10, "Sleep"), (Count("knight"), seller.State));
        game.SavePicture("shop-sold-out");
        TapStall();
        Assert.Null(game.Game.Input.Find("pay"));
        Walk("10,2 9,2 8,2 9,2 10,2 11,2");
        game.Wait(1);
        Assert.Equal((null, "Sleep"), (game.Game.Input.Find("close"), seller.State));
        game.RunOnMainThread(() => inventory.Inventory.RemoveItem(game.Game.Content.Get<Item>("knight"), 1));
        game.Wait(0.5);
        TapStall();
        Assert.NotNull(game.Game.Input.Find("pay"));
        game.ExpectNoFailures();

        void TapStall()
        {
            game.Tap(game.Game.Display.Camera!.ToScreen(shop.GameObject.WorldPosition + new System.Numerics.Vector2(0.5f, 0.6f)));
            game.Wait(1);
        }
    }

    [Fact]
    public void Hint_hand_is_hidden_in_shop_and_behind_new_card()
    {
        var hand = game.Game.Scenes.Active!.Find<TutoHand>()!.GameObject.FindAbove<Canvas>()!;
        Give("coin", 20);
        Walk("9,2 10,2");
        OpenShop();
        Assert.Equal(0, hand.Opacity);
        game.Tap("card-bishop");
        game.Wait(0.5);
        game.Tap("pay");
        game.Until(() => game.Game.Input.Find("seen") is not null);
        game.Wait(0.6);
        Assert.Equal(0, hand.Opacity);
        game.Tap("seen");
        game.Wait(3);
        Assert.Equal(0, hand.Opacity);
        game.Tap("close");
        game.Wait(1);
        Assert.Equal(1, hand.Opacity);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Found_coin_reaches_counter_while_menu_is_open()
    {
        var coin = game.Game.Content.Get<Item>("coin");
        Walk("7,2 6,2");
        Assert.Equal((1, 0), (Count("coin"), inventory.GetDisplayedAmount(coin)));
        game.Tap("menu");
        game.Wait(2);
        Assert.Equal(1, inventory.GetDisplayedAmount(coin));
        game.ExpectNoFailures();
    }

    /// <summary>Children open the bag as soon as they have paid for a friend.</summary>
    [Theory]
    [InlineData("coin")]
    [InlineData("rook")]
    public void Item_of_jail_does_not_stop_above_open_bag(string item)
    {
        using var child = new BeachPlayer();
        child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("coin"), 9));
        child.PlacePieceAt("13,9");
        child.Tap("12,9");
        child.Game.Until(() => Flights().Contains(item));
        child.Game.Wait(0.2);
        child.Game.Tap("bag");
        child.Game.Wait(2.5);
        child.Game.SavePicture($"bag-after-jail-{item}");
        Assert.Empty(Flights());
        child.Game.ExpectNoFailures();

        string[] Flights() => [.. child.Scene.All<Canvas>().Single(canvas => canvas.GameObject.Name == "Flights").Elements.Select(one => one.GameObject.Name)];
    }

    [Theory]
    [InlineData("bag")]
    [InlineData("menu")]
    public void Dragged_piece_disappears_when_second_finger_opens_screen(string screen)
    {
        game.Wait(0.5);
        var seat = game.Game.Input.Find("k")!.Value;
        game.Game.Input.Press(seat, 1);
        for (var i = 1; i <= 10; i++)
        {
            game.Game.Input.Move(seat - new System.Numerics.Vector2(0, 25 * i), 1);
            game.Step();
        }
        Assert.True(IsHeld());
        var button = game.Game.Input.Find(screen)!.Value;
        game.Game.Input.Press(button, 2);
        game.Step();
        game.Game.Input.Release(button, 2);
        game.Wait(0.5);
        game.SavePicture($"bar-held-{screen}");
        Assert.False(IsHeld());
        game.ExpectNoFailures();

        bool IsHeld() => king.GameObject.Scene.Roots.Any(gameObject => gameObject.Name is "k" or "Spot");
    }

    private void OpenShop()
    {
        game.Tap(new Cell(11, 2));
        game.Until(() => king.Cell == new Cell(11, 2));
        game.Wait(1);
    }

    private void Give(string name, int amount) => game.RunOnMainThread(() => inventory.Inventory.AddItem(game.Game.Content.Get<Item>(name), amount));

    private int Count(string name) => inventory.Inventory.Count(game.Game.Content.Get<Item>(name));

    /// <summary>Walks from cell to cell, such as "6,2 5,2".</summary>
    private void Walk(string way)
    {
        foreach (var step in way.Split(' '))
        {
            var cell = new Cell(int.Parse(step.Split(',')[0]), int.Parse(step.Split(',')[1]));
            game.Tap(cell);
            game.Until(() => king.Cell == cell && world.PlayerTurn);
        }
    }
}
