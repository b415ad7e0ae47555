using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The third chapter, played by taps.</summary>
public sealed class SnowTests : IDisposable
{
    private readonly SnowPlayer child = new();

    private TestGame Game => child.Game;

    public void Dispose() => child.Dispose();

    [Fact]
    public void Snow_mistakes_never_block_player()
    {
        // Down by sledge, and up again.
        child.Step("3,0");
        Assert.Equal((SnowPlayer.At("7,4"), 3), (child.PlayerPiece.Cell, child.Count("coin")));
        child.Walk("6,4");
        child.Step("7,4");
        Assert.Equal(SnowPlayer.At("3,0"), child.PlayerPiece.Cell);
        // Walk into a penguin, then take the same path past it.
        child.PlacePieceAt("10,4");
        child.Walk("11,4 12,4");
        child.SavePictures("penguin", "13,4", 12, 0.15);
        Game.Until(() => child.World.PlayerTurn);
        Assert.Equal(SnowPlayer.At("12,4"), child.PlayerPiece.Cell);
        child.Walk("13,4 14,4");
        // Step onto the cell to which a penguin goes next.
        child.TryBlockedMove("14,5");
        child.Walk("14,5 15,5");
        // Without a mitten.
        child.PlacePieceAt("25,4");
        child.Walk("26,4 27,4");
        child.TapBarrier("28,4");
        Game.SavePicture("snow-bad-jail");
        // Only the bishop can cross this water, but it can't stop on a seal.
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("bishop"), 1));
        child.PlacePieceAt("30,8");
        child.TryBlockedMove("30,9");
        child.SwitchPiece("b");
        child.TryBlockedMove("29,9");
        // A cell in the light of a lantern.
        child.SwitchPiece("k");
        child.PlacePieceAt("5,20");
        child.TryBlockedMove("6,21");
        var marked = child.World.GameObject.FindBelow<BoardHighlight>()![child.PlayerPiece].Select(one => Cell.At(one.Position));
        Assert.DoesNotContain(SnowPlayer.At("6,21"), marked);
        Game.SavePicture("snow-bad-light");
        Game.ExpectNoFailures();
    }

    /// <summary>
    /// A piece in the piece bar looks happy, to offer its help, only where it has a path and the current piece does not: the bishop across
    /// water, the king to the other colour.
    /// </summary>
    [Theory]
    [InlineData("22,8", "k", "b")]
    [InlineData("22,8", "b", "")]
    [InlineData("19,11", "b", "k")]
    [InlineData("19,11", "k", "")]
    [InlineData("18,11", "k", "b")]
    [InlineData("14,14", "k", "")]
    public void Piece_in_bar_calls_only_if_current_piece_has_no_path(string place, string piece, string expected)
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("bishop"), 1));
        child.PlacePieceAt(place);
        child.SwitchPiece(piece);
        Game.Wait(1);
        var calling = new HashSet<string>();
        for (var frames = 0; frames < 360; frames++)
        {
            Game.Step();
            calling.UnionWith(child.Scene.Find<ChessPieceMenuView>()!.ChessPieceViews.Where(seat => seat.Mood == Mood.Happy).Select(seat => seat.PieceId));
        }
        Assert.Equal(expected, string.Join(' ', calling));
    }

    /// <summary>One mitten is in the shop and a free one lies behind it. The jail takes one, so nobody needs to buy a second.</summary>
    [Fact]
    public void Bought_mitten_leaves_room_for_free_one()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("coin"), 6));
        EnterShop();
        Game.Tap("pay");
        Game.Wait(4);
        Assert.Equal((1, 4), (child.Count("mitten"), child.Count("coin")));
        Game.Tap("close");
        Game.Wait(1);
        child.Walk("22,3 21,2 21,1");
        Assert.Equal(2, child.Count("mitten"));
        Game.RunOnMainThread(() => child.Inventory.RemoveItem(Game.Game.Content.Get<Item>("mitten"), 2));
        EnterShop();
        Game.SavePicture("snow-mitten-sold");
        Assert.Equal("outfit-winter", string.Join(' ', child.Scene.Find<ShopMenuView>()!.Goods.Where(good => good.Trader.HasTradesLeft)
            .Select(good => good.Offer.Item)));
        Game.ExpectNoFailures();

        void EnterShop()
        {
            child.PlacePieceAt("22,5");
            Game.Tap(SnowPlayer.At("23,4"));
            Game.Wait(2);
        }
    }

    /// <summary>Only the happy sound of the seller plays, although the first step towards his stall also collects a coin.</summary>
    [Fact]
    public void Seller_plays_one_sound_at_a_time()
    {
        child.PlacePieceAt("20,4");
        child.Walk("21,4");
        Assert.Equal(["effects/seller-happy"], Game.PlayedSounds.Where(one => one.Sound.Name.Contains("seller") && !one.HasEnded)
            .Select(one => one.Sound.Name));
    }

    /// <summary>
    /// A piece that stands on their path would block all penguins. If they did not make room, it would be carried back for ever.
    /// </summary>
    [Fact]
    public void Penguins_walk_around_piece_on_their_path()
    {
        var penguins = child.Scene.All<WaltzingPenguin>().Select(one => one.GameObject.Get<BoardPiece>()).ToArray();
        child.PlacePieceAt("14,3");
        Assert.Contains(SnowPlayer.At("13,4"), penguins.Select(one => one.Cell));
        child.Walk("13,4");
        Assert.DoesNotContain(child.PlayerPiece.Cell, penguins.Select(one => one.Cell));
        Game.Wait(1);
        Game.SavePicture("snow-waltz");
        // The penguins walk on around the piece.
        var before = penguins.Select(one => one.Cell).ToArray();
        child.Walk("12,4");
        Assert.All(penguins.Zip(before), pair => Assert.NotEqual(pair.Second, pair.First.Cell));
        Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData(1280)]
    [InlineData(960)]
    public void Piece_bar_leaves_lowest_island_of_seals_free(int width)
    {
        Game.Game.Display.Resize(width, 720);
        child.PlacePieceAt("31,6");
        child.Walk("31,7");
        Game.Wait(2);
        Game.SavePicture($"snow-seals-{width}");
        Assert.False(child.Scene.Services.Get<HudObstacles>().Covers(SnowPlayer.At("25,13").Centre));
    }

    [Fact]
    public void Piece_in_igloo_and_sledge_keep_place_after_restart()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var first = new SnowPlayer(folder))
        {
            first.Step("3,0");
            first.PlacePieceAt("10,14");
            first.UsePassage("9,14", "47,6");
            first.Walk("46,5 45,6");
        }
        using (var second = new SnowPlayer(folder))
        {
            second.Game.Wait(1);
            second.Game.SavePicture("snow-igloo-again");
            Assert.Equal((SnowPlayer.At("45,6"), true), (second.PlayerPiece.Cell, second.Scene.Find<Sledge>(includeInactive: true)!.IsAtEnd));
            second.Walk("46,5");
            second.UsePassage("47,6", "9,14");
            second.Game.Wait(1);
            second.Game.SavePicture("snow-igloo-out");
            second.Walk("10,14");
            second.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }
}
