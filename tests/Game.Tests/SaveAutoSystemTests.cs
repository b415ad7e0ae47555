using Pawnhollow.Core;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Which events trigger an automatic save, and which do not.</summary>
public sealed class SaveAutoSystemTests : SceneTemplate, ISaveSerializer, IDisposable
{
    private static readonly ItemType Coins = new("Coins") { Multiplicity = 99 };
    private static readonly ItemType Toys = new("Toys") { Multiplicity = 99 };
    private static readonly Item Coin = new("coin", Coins);
    private static readonly Item Kite = new("kite", Toys);
    private static readonly Item Ball = new("ball", Toys);

    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());
    private readonly SaveSystem saves = new();
    private readonly BoardPiecePlayer player = new();
    private SaveAutoSystem system = new();
    private Inventory inventory = null!;
    private int count;

    public override void Install(Container services)
    {
        var start = new Inventory("Start", new InventoryLayer("Coins", Coins, new Slot(2, 2)),
            new InventoryLayer("Toys", Toys, new Slot(2, 2)));
        services.Bind(new InventorySystemSettings(start));
        services.Bind<InventorySystem>();
        services.Bind<PlayerPieceSystem>();
        services.Bind<ISaveSerializer>().From(this);
        services.Bind(saves);
        inventory = services.Get<InventorySystem>().Inventory;
    }

    public override void Build(Scene scene)
    {
        scene.Add(new GameObject("King", new BoardPiece(), player));
        scene.Add(new GameObject("Saves", saves, system));
    }

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void SaveAutoSystem_saves_each_move_and_item_by_default()
    {
        game.Load(this);
        Expect(1, "the world has been loaded");
        Move();
        Expect(1, "a move");
        game.RunOnMainThread(() => inventory.AddItem(Ball, 1));
        Expect(1, "an item");
    }

    [Fact]
    public void SaveAutoSystem_can_save_key_items_at_once_and_moves_rarely()
    {
        system = new SaveAutoSystem { AutoSaveInterval = 15, AutoSaveItemTypes = [Coins], AutoSaveItems = [Kite] };
        game.Load(this);
        Expect(1, "the world has been loaded");
        for (var i = 0; i < 5; i++) Move();
        Expect(0, "moves soon after a save");
        game.RunOnMainThread(() => inventory.AddItem(Ball, 1));
        Expect(0, "something that does not count");
        game.RunOnMainThread(() => inventory.AddItem(Kite, 1));
        Expect(1, "a thing that counts by itself");
        game.RunOnMainThread(() =>
        {
            inventory.AddItem(Coin, 2);
            inventory.RemoveItem(Coin, 1);
        });
        Expect(1, "two changes of a kind that counts, together");
        game.Game.WarnOfLowMemory();
        Expect(1, "the device may end the game");
        game.Wait(14);
        Move();
        Expect(0, "a move after 14 seconds");
        game.Wait(1);
        Move();
        Expect(1, "a move after 15 seconds");
        Move();
        Expect(0, "the next one");
    }

    void ISaveSerializer.Serialize(Save save) => count++;

    Save ISaveSerializer.Deserialize() => new();

    private void Move() => game.RunOnMainThread(() => player.ValidatedPosition += System.Numerics.Vector2.One);

    private void Expect(int saved, string after)
    {
        game.Step();
        Assert.True(count == saved, $"Saved {count} times and not {saved} after {after}.");
        count = 0;
    }
}
