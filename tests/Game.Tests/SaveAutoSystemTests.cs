using Pawnhollow.Core;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Which events trigger an automatic save.</summary>
public sealed class SaveAutoSystemTests : SceneTemplate, ISaveSerializer, IDisposable
{
    private static readonly ItemType Coins = new("Coins") { Multiplicity = 99 };
    private static readonly Item Coin = new("coin", Coins);

    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());
    private readonly SaveSystem saves = new();
    private readonly BoardPiecePlayer player = new();
    private Inventory inventory = null!;
    private int count;

    public override void Install(Container services)
    {
        var start = new Inventory("Start", new InventoryLayer("Coins", Coins, new Slot(2, 2)));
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
        scene.Add(new GameObject("Saves", saves, new SaveAutoSystem()));
    }

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    [Fact]
    public void SaveAutoSystem_saves_once_in_each_frame_with_changes()
    {
        game.Load(this);
        Expect(1, "the world has been loaded");
        Expect(0, "nothing");
        game.RunOnMainThread(() => player.ValidatedPosition += System.Numerics.Vector2.One);
        Expect(1, "a move");
        game.RunOnMainThread(() =>
        {
            inventory.AddItem(Coin, 2);
            inventory.RemoveItem(Coin, 1);
        });
        Expect(1, "two changes of the inventory, together");
        game.Game.WarnOfLowMemory();
        Expect(1, "the device may end the game");
    }

    void ISaveSerializer.Serialize(Save save) => count++;

    Save ISaveSerializer.Deserialize() => new();

    private void Expect(int saved, string after)
    {
        game.Step();
        Assert.True(count == saved, $"Saved {count} times and not {saved} after {after}.");
        count = 0;
    }
}
