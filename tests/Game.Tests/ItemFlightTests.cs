/*
 * Lets coins fly from cell to button and from button to a point in the world, and measures how far
 * from the target they land. The constructor puts the purse, a moving camera, the inventory and
 * the item system into one TestGame. Each test starts a flight on the main thread, resizes the
 * display while it is under way and then waits for the landing. Stock and displayed amount are
 * checked apart, because the stock changes at once and the display follows the flights.
 */
using System.Numerics;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Items fly between cells and the screen, while the camera moves and the window is resized.</summary>
public sealed class ItemFlightTests : IDisposable
{
    private static readonly ItemType Coins = new("Coins") { Multiplicity = 99 };
    private static readonly Item Coin = new("coin", Coins) { Body = "items/coin#coin-all" };

    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());
    private readonly Image purse = new Image("place-coin").At(Anchor.TopLeft, 28, 28);
    private readonly Camera camera = new();
    private readonly InventorySystem inventory = new(
        new InventorySystemSettings(new Inventory("Test", new InventoryLayer("Coins", Coins, new Slot(1, 1)))));
    private readonly BoardPieceItemSystem items;
    private readonly ToPurse animator;

    public ItemFlightTests()
    {
        items = new BoardPieceItemSystem { InventoryButton = purse };
        animator = new ToPurse(purse) { ItemType = Coins };
        game.Game.Services.Bind(inventory);
        game.Add(new GameObject("Camera", camera, new Roams()));
        game.Add(new Canvas("Play") { purse }.GameObject);
        game.Add(new GameObject("Items", items, animator));
    }

    public static TheoryData<int, int> Windows => new() { { 1280, 720 }, { 960, 720 }, { 720, 1280 }, { 2560, 1080 }, { 333, 555 } };

    public void Dispose() => game.Dispose();

    [Theory]
    [MemberData(nameof(Windows))]
    public void Found_item_lands_on_inventory_button_after_resize(int width, int height)
    {
        game.RunOnMainThread(() => _ = items.Run(() => items.SpawnAndPickUp(Coin, new Cell(2, 1), items.GameObject)));
        game.Wait(0.7);
        // The coin is already in stock while its flight is still under way, so the displayed
        // amount stays 0 until the pickup has ended.
        Assert.Equal((1, 0), (inventory.Inventory.Count(Coin), inventory.GetDisplayedAmount(Coin)));
        game.Game.Display.Resize(width, height);
        game.Until(() => animator.Miss is not null);
        Assert.InRange(animator.Miss!.Value, 0, 0.5f);
        game.Until(() => !items.IsPickingItem);
        Assert.Equal(1, inventory.GetDisplayedAmount(Coin));
        game.ExpectNoFailures();
    }

    [Theory]
    [MemberData(nameof(Windows))]
    public void Paid_item_lands_on_its_target_in_world_after_resize(int width, int height)
    {
        var target = new Vector2(1.3f, -0.7f);
        var misses = new List<float>();
        game.RunOnMainThread(() => inventory.Inventory.AddItem(Coin, 5));
        // The callback starts Look as a run of its own and returns at once, so the measuring does
        // not hold up the payment.
        game.RunOnMainThread(() => _ = items.Run(() => items.SpawnAndPay(Coin, target, 3, 0.5, landed => { _ = items.Run(Look); })));
        // The stock drops by the whole price, 5 - 3 = 2, while the display has lost one coin so
        // far and reaches 2 later.
        Assert.Equal((2, 4), (inventory.Inventory.Count(Coin), inventory.GetDisplayedAmount(Coin)));
        game.Wait(0.3);
        game.Game.Display.Resize(width, height);
        game.Until(() => misses.Count == 3);
        Assert.All(misses, miss => Assert.InRange(miss, 0, 1));
        Assert.Equal(2, inventory.GetDisplayedAmount(Coin));
        game.Wait(0.2);
        Assert.Empty(items.GameObject.Child("Flights")!.Children);
        game.ExpectNoFailures();

        async Task Look()
        {
            // The first flight to start is the first to land.
            var figure = items.GameObject.Child("Flights")!.Children[0].Get<Image>();
            // The figure is fetched before this wait, because it may no longer be the first child
            // afterwards. The camera moves in each update, so both positions must be read in the
            // same frame.
            await EndOfFrame();
            misses.Add(Vector2.Distance(figure.ScreenPosition, camera.ToScreen(target)));
        }
    }

    /// <summary>Measures, after the frame was drawn, how far from its target an item has landed.</summary>
    private sealed class ToPurse(Image purse) : BoardPieceItemAnimator
    {
        public float? Miss { get; private set; }

        public override async Task PickUp(ItemFlight itemFlight)
        {
            await Appear(itemFlight);
            await itemFlight.FlyTo(purse, 0.5, Ease.SineInOut);
            await EndOfFrame();
            Miss = Vector2.Distance(itemFlight.Figure.ScreenPosition, purse.ScreenPosition);
        }
    }

    private sealed class Roams : Component
    {
        protected override void Update()
        {
            var time = (float)Game.Clock.Time;
            // The position swings by 3 units sideways and 2 up and down at different speeds, and
            // Size runs from 3.5 to 5.5. A target converted to the screen just once, at the start,
            // would be missed.
            GameObject.Position = new Vector2(3 * MathF.Sin(2 * time), 2 * MathF.Cos(3 * time));
            GameObject.Get<Camera>().Size = 4.5f + MathF.Sin(time);
        }
    }
}
