using System.Globalization;
using System.Text;

namespace Pawnhollow.Tests;

public sealed class InventoryTests
{
    /// <summary>
    /// Adds and removes copies of one item. `expected` lists the amount reported for each change, "x" for a removed slot and "no" for a
    /// refused change, then the final amount and slots.
    /// </summary>
    [Theory]
    [InlineData("counted, kept", 10, "+7 +3 +1 -10", "7 10 no 0 = 0 in (0, 0)0")]
    [InlineData("counted", 10, "+2 -3 -2 -1", "2 no 0 x no = -1 in")]
    [InlineData("counted", 10, "+11", "no = 0 in (0, 0)0")]
    [InlineData("single, kept", 1, "+1 +1 -1 +1", "1 no 0 1 = 1 in (0, 0)1")]
    [InlineData("single, kept", 1, "+3 -1", "3 0 = 0 in (0, 0)0")]
    [InlineData("single", 1, "+3 +1 -1 -1", "3 1 0 x no = 0 in")]
    [InlineData("single", 4, "+2 +1 +2 -2 +1", "1 1 1 no 0 x 0 x 1 = 2 in (2, 0)1 (0, 0)1")]
    [InlineData("single", 0, "+1 -1", " = 0 in")]
    [InlineData("single", 9, "+6 +1", "1 1 1 1 1 1 no = 6 in (0, 0)1 (1, 0)1 (2, 0)1 (0, 1)1 (1, 1)1 (2, 1)1")]
    public void Inventory_changes_follow_limits_of_item_type(string kind, int multiplicity, string changes, string expected)
    {
        var (counted, kept) = (kind.Contains("counted"), kind.Contains("kept"));
        var type = new ItemType("Kind") { Stackable = counted, Zeroable = kept, Multiplicity = multiplicity };
        var item = new Item("thing", type);
        var inventory = new Inventory("Test", new InventoryLayer("Things", type, new Slot(3, 2)));
        var told = new StringBuilder();
        inventory.ItemAmounted += change => told.Append(CultureInfo.InvariantCulture, $"{change.Amount} ");
        inventory.ItemRemoved += _ => told.Append("x ");
        foreach (var change in changes.Split(' '))
        {
            try
            {
                if (change[0] == '+') inventory.AddItem(item, int.Parse(change[1..]));
                else inventory.RemoveItem(item, int.Parse(change[1..]));
            }
            catch (Exception refusal) when (refusal is ArgumentException or InvalidOperationException)
            {
                told.Append("no ");
            }
        }
        var places = string.Concat(inventory.GetLayer(type).InventoryItems.Select(entry => $" {entry.Position}{entry.Amount}"));
        Assert.Equal(expected.TrimStart(), FormattableString.Invariant($"{told}= {inventory.GetItemAmount(item)} in{places}").TrimStart());
    }

    /// <summary>The player never pays for an item that it already has.</summary>
    [Theory]
    [InlineData(true, 0, true)]
    [InlineData(true, 1, false)]
    [InlineData(false, 0, true)]
    [InlineData(false, 1, false)]
    public void Exchange_for_item_already_owned_is_refused(bool kept, int held, bool expected)
    {
        var coins = new ItemType("Coins") { Multiplicity = 9 };
        var hats = new ItemType("Hats") { Multiplicity = 1, Stackable = false, Zeroable = kept };
        var (coin, hat) = (new Item("coin", coins), new Item("hat", hats));
        var inventory = new Inventory("Test", new InventoryLayer("Coins", coins, new Slot(1, 1)), new InventoryLayer("Hats", hats, new Slot(2, 1)));
        inventory.AddItem(coin, 5);
        if (held > 0) inventory.AddItem(hat, held);
        Assert.Equal(expected, inventory.CanExchange([(coin, 2)], [(hat, 1)]));
        if (!expected) Assert.Throws<ArgumentException>(() => inventory.Exchange([(coin, 2)], [(hat, 1)]));
        Assert.Equal((5, held), (inventory.Count(coin), inventory.Count(hat)));
    }

    [Fact]
    public void Inventory_error_names_layer_item_and_reason()
    {
        var coins = new ItemType("Coins") { Multiplicity = 10 };
        var (coin, stone) = (new Item("coin", coins), new Item("stone", new ItemType("Stones")));
        var inventory = new Inventory("Purse", new InventoryLayer("Coins", coins, new Slot(1, 1))).Copy();
        inventory.AddItem(coin, 7);
        Assert.Equal("Purse (copy)/Coins: impossible to add: exceeding multiplicity (10) (coin)",
            Refusal(() => inventory.AddItem(coin, 4)));
        Assert.Equal("Purse (copy)/Coins: Impossible to remove 8 from 7", Refusal(() => inventory.RemoveItem(coin, 8)));
        Assert.Equal("Purse (copy)/Coins: You cannot add an amount equal or smaller than zero", Refusal(() => inventory.AddItem(coin, 0)));
        Assert.Equal("Impossible to find an available slot for item penny in layer Purse (copy)/Coins",
            Refusal(() => inventory.AddItem(new Item("penny", coins), 1)));
        Assert.Equal("No layers support Stones type for item stone", Refusal(() => inventory.AddItem(stone, 1)));
        Assert.Equal(7, inventory.Count(coin));
    }

    /// <summary>A boat covers two slots. The last item may extend beyond the grid.</summary>
    [Fact]
    public void Items_that_cover_several_slots_do_not_overlap()
    {
        var type = new ItemType("Toys") { Multiplicity = 1, Slots = [new(0, 0)] };
        var boat = new Item("boat", type) { Slots = [new(0, 0), new(1, 0)] };
        var (ball, ship) = (new Item("ball", type), new Item("ship", type) { Slots = boat.Slots });
        var layer = new InventoryLayer("Toys", type, new Slot(3, 2));
        var inventory = new Inventory("Chest", layer);
        inventory.AddItem(boat, 1);
        Assert.Equal((new Slot(2, 0), new Slot(2, 0)), (layer.FindAvailableSlot(ball), layer.FindAvailableSlot(ship)));
        inventory.AddItem(ship, 1);
        inventory.AddItem(ball, 1);
        Assert.Equal((new Slot(0, 1), Slot.NotFound), (inventory.GetItemSlot(ball), inventory.GetItemSlot(new Item("kite", type))));
        Assert.Equal([new(0, 0)], layer.ComputeOverlappingSlots(boat, new Slot(3, 0)));
    }

    [Fact]
    public void Inventory_adds_selects_and_removes_item_by_slot()
    {
        var type = new ItemType("Toys") { Multiplicity = 1, Stackable = false, Slots = [new(0, 0), new(1, 0)] };
        var (boat, kite) = (new Item("boat", type), new Item("kite", type));
        var inventory = new Inventory("Chest", new InventoryLayer("Toys", type, new Slot(3, 2)));
        inventory.AddItem(boat, new Slot(1, 1), 1);
        inventory.SelectItem(boat, new Slot(1, 1));
        var lying = inventory.GetInventoryItem(boat)!;
        Assert.Equal((true, true, false), (lying.Selected, inventory.ContainsLayer(boat), inventory.ContainsLayer(kite)));
        Assert.Equal((true, false), (lying.OverlapsSlots([new(0, 1), new(2, 1)]), lying.OverlapsSlots(new Slot(0, 0), kite.Slots)));
        Assert.Equal("No layers support Toys type for item kite", Refusal(() => inventory.GetLayer(kite)));
        inventory.RemoveItem(boat, new Slot(1, 1), 1);
        Assert.Null(inventory.GetInventoryItem(boat));
    }

    [Theory]
    [InlineData("counted, kept", 9)]
    [InlineData("single", 9)]
    [InlineData("single, kept", 1)]
    public void InventoryLayer_sets_amount_and_destroys_item(string kind, int most)
    {
        var type = new ItemType("Kind") { Stackable = kind.Contains("counted"), Zeroable = kind.Contains("kept"), Multiplicity = most };
        var item = new Item("thing", type);
        var layer = new InventoryLayer("Things", type, new Slot(3, 3));
        var inventory = new Inventory("Test", layer);
        foreach (var amount in new[] { most, 0, 1, 1 })
        {
            layer.SetItemAmount(item, amount);
            Assert.Equal(amount, inventory.Count(item));
        }
        Assert.Equal($"Test/Things impossible to set {most + 1} as the amount of thing item: it exceeds multiplicity {most}",
            Refusal(() => layer.SetItemAmount(item, most + 1)));
        ItemChange chosen = default;
        inventory.ItemSelected += change => chosen = change;
        layer.SelectInventoryItem(layer.GetInventoryItem(0));
        Assert.Equal((item, 1), (chosen.Item, chosen.Amount));
        layer.DestroyItem(item);
        Assert.Equal("Index 0 is out of bounds in layer Test/Things", Refusal(() => layer.GetInventoryItem(0)));
    }

    [Fact]
    public void ItemDataBase_rejects_duplicate_item_name()
    {
        var (coins, hats) = (new ItemType("Coins"), new ItemType("Hats"));
        var items = new ItemDataBase([new Item("penny", coins)], [hats]);
        items.AddItem(new Item("coin", coins));
        items.AddItemType(coins);
        Assert.Equal(["coin", "penny"], items.Items.Select(item => item.Name));
        Assert.Equal((coins, null), (items.GetItemType("Coins"), items.GetItemType("Shoes")));
        Assert.Equal("The item coin is already in the database", Refusal(() => items.AddItem(new Item("coin", hats))));
        items.RemoveItemType(hats);
        Assert.Equal("The itemType Hats is not in the database", Refusal(() => items.RemoveItemType(hats)));
    }

    [Fact]
    public void Inventory_exchange_is_atomic()
    {
        var type = new ItemType("Things") { Multiplicity = 5 };
        var coin = new Item("coin", type);
        var (hat, cap) = (new Item("hat", type) { Multiplicity = 1 }, new Item("cap", type) { Multiplicity = 1 });
        var inventory = new Inventory("Test", new InventoryLayer("Things", type, new Slot(5, 1)));
        inventory.AddItem(coin, 5);
        inventory.Exchange([(coin, 3)], [(hat, 1)]);
        Assert.Equal((2, 1), (inventory.Count(coin), inventory.Count(hat)));
        var told = 0;
        inventory.ItemAmounted += _ => told++;
        Assert.False(inventory.CanExchange([(coin, 1)], [(cap, 1), (hat, 1)]));
        Assert.Throws<ArgumentException>(() => inventory.Exchange([(coin, 1)], [(cap, 1), (hat, 1)]));
        Assert.Equal((2, 1, 0, 0), (inventory.Count(coin), inventory.Count(hat), inventory.Count(cap), told));
    }

    [Fact]
    public void Transaction_raises_events_at_its_end_despite_failed_handler()
    {
        var type = new ItemType("Coins") { Multiplicity = 99 };
        var coin = new Item("coin", type);
        var start = new Inventory("Start", new InventoryLayer("Coins", type, new Slot(1, 1)));
        var system = new InventorySystem(new InventorySystemSettings(start));
        var told = new List<int>();
        system.ItemAmounted += _ => throw new InvalidOperationException("no");
        system.ItemAmounted += change => told.Add(change.Amount);
        using var game = new TestGame();
        game.RunOnMainThread(() =>
        {
            system.BeginTransaction();
            system.Inventory.AddItem(coin, 3);
            system.Inventory.RemoveItem(coin, 1);
            Assert.Equal((0, 2), (told.Count, system.Inventory.Count(coin)));
            system.EndTransaction();
            system.Inventory.AddItem(coin, 5);
        });
        Assert.Equal([3, 2, 7], told);
        Assert.Equal("Start (copy)", system.Inventory.Name);
    }

    private static string Refusal(Action action) => Assert.ThrowsAny<Exception>(action).Message;
}
