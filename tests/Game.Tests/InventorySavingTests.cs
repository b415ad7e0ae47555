using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>The inventory is saved, and restored after a restart.</summary>
public sealed class InventorySavingTests : SceneTemplate, IDisposable
{
    private static readonly ItemType Coins = new("Coins") { Multiplicity = 999 };
    private static readonly ItemType Pieces = new("Pieces") { Multiplicity = 10 };
    private static readonly ItemType Hats = new("Hats") { Multiplicity = 1, Stackable = false, Zeroable = false };
    private static readonly ItemType Shells = new("Shells") { Multiplicity = 4, Stackable = false, Zeroable = false };
    private static readonly ItemType Masks = new("Masks") { Multiplicity = 3, Stackable = false };

    private static readonly Item[] Items =
    [
        new("coin", Coins), new("penny", Coins), new("rook", Pieces), new("pawn", Pieces),
        new("top", Hats), new("straw", Hats), new("bowler", Hats),
        new("conch", Shells), new("cockle", Shells), new("cat", Masks), new("wolf", Masks),
    ];

    private readonly TestGame game = new(InMemorySaveSerializer.Install);
    private readonly List<Item> known = [.. Items];
    private readonly List<Item> mandatory = [];
    private string[] deleted = [];
    private Inventory start = new("Start", Layer(Coins, 2), Layer(Pieces, 2), Layer(Hats, 2), Layer(Shells, 6), Layer(Masks, 5));

    private SaveSystem Saves => game.Game.Services.Get<SaveSystem>();

    private Inventory Inventory => game.Game.Scenes.Active!.Services.Get<InventorySystem>().Inventory;

    public override void Install(Container services)
    {
        services.Bind(new ItemDataBase(known, []) { DeletedItems = deleted.ToHashSet() });
        services.Bind(new InventorySystemSettings(start));
        services.Bind<InventorySystem>();
    }

    public override void Build(Scene scene) =>
        scene.Add(new GameObject("Inventory", new InventorySaver { SaveGuid = "inventory", MandatoryItems = mandatory }));

    public void Dispose() => game.Dispose();

    [Fact]
    public void Inventory_amounts_stay_correct_after_random_changes()
    {
        var random = new Random(7);
        var expected = Items.ToDictionary(item => item, _ => 0);
        var (refused, traded, started) = (0, 0, 0);
        game.Load(this);
        for (var i = 0; i < 10_000; i++)
        {
            var (one, other) = (Pick(), Pick());
            switch (random.Next(30))
            {
                case 0:
                    Restart();
                    started++;
                    break;
                case < 15:
                    Try(() => Inventory.AddItem(one.Item, one.Amount), () => Add(one));
                    break;
                case < 22:
                    Try(() => Inventory.RemoveItem(one.Item, one.Amount), () => expected[one.Item] -= one.Amount);
                    break;
                default:
                    Try(() => Inventory.Exchange([one, one], [other]), () =>
                    {
                        expected[one.Item] -= 2 * one.Amount;
                        Add(other);
                        traded++;
                    });
                    break;
            }
            foreach (var (item, amount) in expected) Assert.Equal((i, item.Name, amount), (i, item.Name, Inventory.Count(item)));
        }
        Assert.True(refused > 1000 && traded > 500 && started > 200,
            $"{refused} refusals, {traded} trades and {started} starts try too little.");
        game.ExpectNoFailures();

        (Item Item, int Amount) Pick()
        {
            var item = Items[random.Next(Items.Length)];
            return (item, item.Stackable ? random.Next(1, 8) : item.Multiplicity == 1 ? 1 : random.Next(1, 3));
        }

        // Adding an item that is at its limit already changes nothing.
        void Add((Item Item, int Amount) what) => expected[what.Item] = Math.Min(expected[what.Item] + what.Amount, what.Item.Multiplicity);

        void Try(Action change, Action count)
        {
            try
            {
                game.RunOnMainThread(change);
                count();
            }
            catch (Exception refusal) when (refusal is ArgumentException or InvalidOperationException)
            {
                refused++;
            }
        }
    }

    [Fact]
    public void Saved_amount_above_lowered_limit_can_only_decrease()
    {
        game.Load(this);
        game.RunOnMainThread(() => Inventory.AddItem(Items[2], 8));
        var rook = known[2] = new Item("rook", Pieces) { Multiplicity = 5 };
        Restart();
        Restart();
        Assert.Equal(8, Inventory.Count(rook));
        Assert.Throws<ArgumentException>(() => Inventory.AddItem(rook, 1));
        game.RunOnMainThread(() => Inventory.RemoveItem(rook, 1));
        game.RunOnMainThread(() => Inventory.GetLayer(Pieces).SetItemAmount(rook, 6));
        Assert.Equal(6, Inventory.Count(rook));
        game.ExpectNoFailures();
    }

    /// <summary>
    /// After the restart one item is unknown, one was removed from the game, and the slot of a third is taken by another item.
    /// </summary>
    [Fact]
    public void Unknown_item_stays_in_save_until_it_is_known_again()
    {
        game.Load(this);
        game.RunOnMainThread(() =>
        {
            foreach (var item in Items) Inventory.AddItem(item, 1);
        });
        known.RemoveAll(item => item.Name is "penny" or "wolf");
        deleted = ["wolf"];
        start = new Inventory("Start", start.Layers.Select(layer => Layer(layer.ItemType, layer.Slots.X)));
        start.AddItem(Items.First(item => item.Name == "straw"), 1);
        Restart();
        Assert.All(known, item => Assert.Equal((item.Name, 1), (item.Name, Inventory.Count(item))));
        Assert.Contains("penny does not longer exist in the item data base", Assert.Single(game.Failures));

        known.Add(Items[1]);
        Restart();
        Assert.Equal((1, 1), (Inventory.Count(Items[0]), Inventory.Count(Items[1])));
    }

    /// <summary>A damaged slot number in the save must not make the inventory so large that it can't be opened.</summary>
    [Theory]
    [InlineData("0", "1000000")]
    [InlineData("1000000", "0")]
    [InlineData("-1", "0")]
    [InlineData("0", "-2147483648")]
    public void Item_with_invalid_slot_is_loaded_into_next_free_slot(string x, string y)
    {
        game.Load(this);
        game.RunOnMainThread(() => Inventory.AddItem(Items[2], 3));
        var saver = game.Game.Scenes.Active!.Find<InventorySaver>()!;
        var record = saver.Save();
        Assert.Contains("\"rook\",\"amount\":3,\"position\":{\"x\":0,\"y\":0}", record);
        game.RunOnMainThread(() =>
        {
            Inventory.GetLayer(Pieces).Clear();
            saver.Load(record.Replace("\"rook\",\"amount\":3,\"position\":{\"x\":0,\"y\":0}", $"\"rook\",\"amount\":3,\"position\":{{\"x\":{x},\"y\":{y}}}"));
        });
        Assert.Equal((new Slot(0, 0), 3), (Inventory.GetLayer(Pieces).InventoryItems.Single().Position, Inventory.Count(Items[2])));
    }

    /// <summary>Somebody who edits a save can forget a member.</summary>
    [Fact]
    public void Ledger_entry_without_source_does_not_prevent_loading()
    {
        game.Load(this);
        game.RunOnMainThread(() => Inventory.AddItem(Items[2], 3));
        var saver = game.Game.Scenes.Active!.Find<InventorySaver>()!;
        var record = saver.Save().Replace("\"deals\":[]", "\"deals\":[{\"i\":\"rook\",\"a\":3}]");
        game.RunOnMainThread(() =>
        {
            Inventory.ClearAmounts();
            saver.Load(record);
        });
        Assert.Equal(3, Inventory.Count(Items[2]));
    }

    [Fact]
    public void Mandatory_item_is_granted_only_once()
    {
        mandatory.Add(Items[0]);
        game.Load(this);
        game.Step(3);
        Assert.Equal(1, Inventory.Count(Items[0]));
        game.RunOnMainThread(() => Inventory.RemoveItem(Items[0], 1));
        mandatory.Add(Items[4]);
        Restart();
        game.Step(3);
        Assert.Equal((0, 1), (Inventory.Count(Items[0]), Inventory.Count(Items[4])));
        var saver = game.Game.Scenes.Active!.Find<InventorySaver>()!;
        game.RunOnMainThread(() => saver.CheckInventoryPieceRequirements([new(Items[2], 2), new(Items[3], 11), new(Items[0], 3)]));
        Assert.Equal((2, 0, 3), (Inventory.Count(Items[2]), Inventory.Count(Items[3]), Inventory.Count(Items[0])));
    }

    private static InventoryLayer Layer(ItemType type, int places) => new(type.Name, type, new Slot(places, 2));

    private void Restart()
    {
        game.RunOnMainThread(Saves.Save);
        game.Load(this);
    }
}
