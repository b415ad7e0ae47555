using Pawnhollow.Content;
using Pawnhollow.Galleries;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>Opens, browses and closes the bag by taps.</summary>
public sealed class BagTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);
    private readonly Scene scene;
    private readonly InventorySystem inventory;

    public BagTests()
    {
        scene = game.Load(new FirstTrades());
        inventory = scene.Services.Get<InventorySystem>();
        game.Wait(0.5);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Bag_shows_collected_items_and_marks_new_ones()
    {
        Give("card-rook", "card-knight", "card-pawn", "outfit-pirate", "outfit-gardener",
            "acorn", "acorn", "acorn", "key", "pawn", "pawn", "rook");
        game.Wait(1);
        Assert.Equal(1, CountBadges());
        game.SavePicture("bag-closed");
        game.Tap("bag");
        game.Wait(0.1);
        game.SavePicture("bag-0-opening");
        game.Wait(0.9);
        game.SavePicture("bag-1-pieces");
        Assert.Equal(2, CountBadges());
        game.Tap("CardItemType");
        game.Wait(1.3);
        // A tap between two tabs changes nothing.
        game.Tap(new System.Numerics.Vector2(740, 150));
        game.Wait(0.5);
        game.SavePicture("bag-2-cards");
        Assert.Equal(4, CountBadges());
        game.Tap("1,0");
        game.Wait(0.5);
        Assert.Equal(3, CountBadges());
        Assert.Contains(scene.All<Label>(), label => label.Text == "How we move");
        Assert.Contains("effects/hum-king", game.PlayedSoundNames);
        game.Tap("OutfitItemType");
        game.Wait(0.6);
        game.SavePicture("bag-3-outfits");
        game.Tap("1,0");
        game.Wait(0.8);
        game.SavePicture("bag-3-pirate");
        game.Tap("CollectableItemType");
        game.Wait(0.6);
        game.SavePicture("bag-4-things");
        Assert.Contains("Acorn", Words());
        game.RunOnMainThread(() => game.Game.Services.Get<LocaleManager>().SetLocaleUI("nb"));
        game.Step();
        Assert.Contains("Eikenøtt", Words());
        game.Press(Key.Escape);
        game.Wait(0.4);
        Assert.False(scene.Services.Get<InventoryMenuView>().IsOpen);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Bag_shows_no_silhouette_of_item_that_cannot_be_found()
    {
        var items = scene.Services.Get<BoardPieceItemSystem>();
        game.RunOnMainThread(() =>
        {
            foreach (var name in new[] { "rabbit-picture", "heart", "clover", "acorn", "feather", "mitten", "lantern", "key", "bell" })
                items.AddInventoryItem(game.Game.Content.Get<Item>(name), sourceId: "finder");
            items.RemoveInventoryItem(game.Game.Content.Get<Item>("key"), sourceId: "jail");
        });
        game.Tap("bag");
        game.Wait(1);
        game.Tap("CollectableItemType");
        game.Wait(0.6);
        var slots = scene.Services.Get<InventoryMenuView>().InventoryView.SelectedLayer.Slots;
        Assert.Equal((8, 0), (slots.Count(slot => slot.Collected), slots.Count(slot => slot is { Item: not null, Collected: false })));
        game.ExpectNoFailures();
    }

    /// <summary>Children tap the bag as soon as something flies there. The tap must not send the player's piece to the cell behind it.</summary>
    [Fact]
    public void Bag_opens_by_tap_while_item_flies_into_it()
    {
        var (place, king) = (game.Game.Input.Find("bag")!.Value, scene.Find<BoardPiecePlayer>()!.BoardPiece);
        _ = game.Begin(() => scene.Services.Get<BoardPieceItemSystem>()
            .SpawnAndPickUp(game.Game.Content.Get<Item>("acorn"), king.Cell, king.GameObject));
        game.Wait(1.6);
        game.SavePicture("bag-filling");
        game.Tap(place);
        game.Wait(1);
        Assert.True(scene.Services.Get<InventoryMenuView>().IsOpen);
        // The open bag pauses the game, but shows the item all the same.
        Assert.Equal(1, scene.Services.Get<InventorySystem>().GetDisplayedAmount(game.Game.Content.Get<Item>("acorn")));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Tap_on_large_item_does_not_close_bag_on_any_page()
    {
        Give("heart");
        var menu = scene.Services.Get<InventoryMenuView>();
        game.Tap("bag");
        game.Wait(1);
        foreach (var layer in menu.InventoryView.Layers)
        {
            game.Tap(layer.ItemType.Name);
            game.Wait(0.5);
            game.Tap(menu.InventoryItemViewer.ScreenPosition);
            game.Wait(0.5);
            Assert.True(menu.IsOpen && !menu.IsClosing, $"A tap has closed the page {layer.ItemType.Name}.");
        }
        game.ExpectNoFailures();
    }

    /// <summary>
    /// Null means no outfit: not every outfit has parts for the opponent's side, and one that this version does not know is only kept in
    /// the save.
    /// </summary>
    [Theory]
    [InlineData("outfit-pirate", "pirate", "pirate")]
    [InlineData("outfit-gardener", "gardener", null)]
    [InlineData("outfit-of-tomorrow", null, null)]
    public void Outfit_dresses_both_sides_and_is_kept_after_reload(string name, string? own, string? others)
    {
        var progress = scene.Services.Get<ProfileStatusManager>();
        if (game.Game.Content.Find<Item>(name) is Outfit outfit)
        {
            game.RunOnMainThread(() => scene.Services.Get<BoardPieceOutfitterSystem>().SetOutfit(outfit));
            Check(scene);
        }
        else progress.Change(status => status.CurrentOutfit = name);
        Assert.Equal(name, progress.Status.CurrentOutfit);
        Check(game.Load(new FirstTrades()));
        game.ExpectNoFailures();

        void Check(Scene seen)
        {
            var king = seen.Find<BoardPiecePlayer>()!.BoardPiece;
            Assert.Equal(own, king.GameObject.FindBelow<Puppet>()!.Outfit);
            game.RunOnMainThread(() => king.Configure(game.Game.Content.Get<BoardPieceConfig>("player r")));
            Assert.Equal(own, king.GameObject.FindBelow<Puppet>()!.Outfit);
            game.RunOnMainThread(() => king.Configure(game.Game.Content.Get<BoardPieceConfig>("white r")));
            Assert.Equal(others, king.GameObject.FindBelow<Puppet>()!.Outfit);
        }
    }

    /// <summary>
    /// Changing the outfit quickly, or closing the bag while the king still cheers, leaves him in the last outfit and calm.
    /// </summary>
    [Fact]
    public void Quick_outfit_changes_keep_last_choice_and_calm_king()
    {
        Give("outfit-pirate");
        var menu = scene.Services.Get<InventoryMenuView>();
        game.Tap("bag");
        game.Wait(1);
        game.Tap("OutfitItemType");
        game.Wait(0.6);
        var page = menu.InventoryView.SelectedLayer;
        foreach (var slot in new[] { 1, 0 })
        {
            game.RunOnMainThread(() => page.Selected = page.GetSlot(new Slot(slot, 0)));
            game.Step();
        }
        game.Wait(0.6);
        Assert.Equal("outfit-royal", scene.Services.Get<BoardPieceOutfitterSystem>().Outfit.Name);
        game.Press(Key.Escape);
        game.Wait(1);
        game.Tap("bag");
        game.Wait(1);
        Assert.Equal(Mood.Calm, menu.InventoryItemViewer.GameObject.FindBelow<ChessPieceAnimator>()!.Mood);
        game.ExpectNoFailures();
    }

    [Fact]
    public void Coin_counter_shows_ten_coins_as_one_roll()
    {
        var purse = scene.All<InventoryItemCounterView>().Single(counter => counter.Item.Name == "coin");
        foreach (var (more, rolls, coins) in new[] { (9, 0, 9), (27, 3, 6), (99, 13, 5) })
        {
            game.RunOnMainThread(() => inventory.Inventory.AddItem(purse.Item, more));
            game.Wait(0.3);
            game.SavePicture($"coins-{purse.Amount:00}");
            Assert.Equal((rolls, coins), (Count(purse.Roll!), Count("Full")));
        }
        // Coins can be spent while the counter still animates.
        game.Tap("coin counter");
        game.Wait(0.2);
        game.RunOnMainThread(() => inventory.Inventory.RemoveItem(purse.Item, 134));
        game.Wait(3);
        Assert.Equal((0, 1), (Count(purse.Roll!), purse.Amount));
        game.ExpectNoFailures();

        int Count(string name) => purse.GameObject.AllBelow<Image>().Count(image => image.GameObject.Name == name);
    }

    [Theory]
    [InlineData("square", 960, 720)]
    [InlineData("upright", 720, 1280)]
    public void Bag_can_be_used_in_square_and_upright_window(string shape, int width, int height)
    {
        game.Game.Display.Resize(width, height);
        Give("card-rook", "card-knight", "coin", "rook");
        game.Wait(1);
        game.SavePicture("play-" + shape);
        game.Tap("bag");
        game.Wait(0.6);
        game.Tap("CardItemType");
        game.Wait(1);
        game.SavePicture("bag-" + shape);
        game.Tap("close");
        game.Wait(0.5);
        Assert.False(scene.Services.Get<InventoryMenuView>().IsOpen);
        game.ExpectNoFailures();
    }

    private int CountBadges() => scene.All<NewItemBadge>().Count(badge => badge.IsActive && badge.Opacity > 0);

    private IEnumerable<string> Words() => scene.All<Tag>().Select(tag => tag.Text);

    private void Give(params string[] names) => game.RunOnMainThread(() =>
    {
        foreach (var name in names) inventory.Inventory.AddItem(game.Game.Content.Get<Item>(name), 1);
    });
}
