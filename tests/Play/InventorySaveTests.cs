using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Galleries;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>Collected items, payments and freed pieces are kept when the game restarts.</summary>
public sealed class InventorySaveTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Items_payments_and_freed_pieces_survive_restart()
    {
        using (var game = Begin())
        {
            var king = game.Game.Scenes.Active!.Find<BoardPiecePlayer>()!.BoardPiece;
            Walk(game, king, "7,2 6,3 5,4 5,3 5,2 4,2 3,2 2,3 3,2 2,2 2,1");
            // The game ends while the last item is still flying to its slot.
            game.Tap("bag");
            game.Wait(0.5);
            Assert.Equal("1 0 1 1 0", Owned(game));
            game.ExpectNoFailures();
        }
        using (var game = Begin())
        {
            Assert.Equal("1 0 1 1 0", Owned(game));
            var scene = game.Game.Scenes.Active!;
            Assert.All(scene.All<BoardDoor>(), door => Assert.True(door.Open && door.GameObject.Get<BoardPiece>().Walkable));
            Assert.False(scene.Find<BoardJail>()!.SellRoot!.Active);
            Assert.Equal(new Cell(2, 1), scene.Find<BoardPiecePlayer>()!.BoardPiece.Cell);
            game.Wait(1);
            game.SavePicture("begun-again");
            // The crown was earned just before the game ended, so its celebration comes now.
            game.Wait(5);
            game.Tap("go on from here");
            game.Wait(1);
            // Collected items do not reappear.
            var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
            Walk(game, king, "2,2 3,2 2,3 3,2 4,2 5,2 5,3 5,4 6,3");
            Assert.Equal("1 0 1 1 0", Owned(game));
            game.ExpectNoFailures();
        }
    }

    [Fact]
    public void World_chunk_adds_its_required_pieces_to_inventory()
    {
        using var game = new TestGame(folder, AllContent.Install, AllGalleries.Install, AddSaves, game =>
        {
            var rooks = new InventoryPieceRequirement(game.Content.Get<Item>("rook"), 2);
            var part = new World.Chunk(new SceneField(nameof(FirstTrades))) { RequiredPieces = [rooks] };
            game.Services.Unbind<WorldSettings>();
            game.Services.Bind(new WorldSettings(new World("Story", [part])));
        });
        var worlds = game.Load(nameof(ProfileContext)).Services.Get<WorldSystem>();
        game.RunToEnd(() => worlds.Continue().Loaded());
        game.Step(3);
        Assert.Equal("1 0 2 0 0", Owned(game));
        game.ExpectNoFailures();
    }

    private static string Owned(TestGame game)
    {
        var inventory = game.Game.Scenes.Active!.Services.Get<InventorySystem>().Inventory;
        string[] names = ["king", "coin", "rook", "crown", "key"];
        return string.Join(' ', names.Select(name => inventory.Count(game.Game.Content.Get<Item>(name))));
    }

    private static void Walk(TestGame game, BoardPiece king, string way)
    {
        var world = game.Game.Scenes.Active!.Find<LeaderModeRules>()!;
        foreach (var step in way.Split(' '))
        {
            var cell = new Cell(int.Parse(step.Split(',')[0]), int.Parse(step.Split(',')[1]));
            game.Until(() => world.PlayerTurn);
            game.Tap(cell);
            game.Until(() => king.Cell == cell && world.PlayerTurn, what: $"the king at {step}");
        }
    }

    private TestGame Begin()
    {
        var game = new TestGame(folder, AllContent.Install, AllGalleries.Install, AddSaves);
        game.Load(nameof(FirstTrades));
        game.Wait(0.5);
        return game;
    }

    /// <summary>Saves scenes that belong to no chapter.</summary>
    internal static void AddSaves(Game game)
    {
        var saves = new SaveSystem();
        game.Services.Bind<ISaveSerializer>().From(new SaveDebugSerializer(game.Data, "save.json"));
        game.Services.Bind(saves);
        game.Scenes.PersistentScene.Add(new GameObject("Saves", saves));
    }
}
