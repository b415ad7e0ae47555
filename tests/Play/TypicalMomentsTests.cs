using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Tests;

/// <summary>Saves pictures of the most common moments, to compare with the designs: out/pictures/moment-*.png.</summary>
public sealed class TypicalMomentsTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Pictures_of_threat_capture_and_queen_are_saved()
    {
        var scene = game.Load(nameof(FirstBoards));
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        game.Wait(0.6);
        game.SavePicture("moment-1-choose");
        game.Tap(new Cell(5, 2));
        game.Wait(0.2);
        game.SavePicture("moment-2-step");
        game.Until(() => king.Cell == new Cell(5, 2));
        game.Wait(2.2);
        Assert.Equal((Mood.Angry, Mood.Afraid), (king.Mood, Standing(scene, 6, 2).Mood));
        game.SavePicture("moment-3-threat");
        var prey = Standing(scene, 6, 2);
        game.Tap(new Cell(6, 2));
        game.Wait(1.1);
        game.SavePicture("moment-4-capture");
        game.Until(() => !prey.IsAwake);
        game.Wait(1);
        game.RunOnMainThread(() => scene.Services.Get<InventorySystem>().Inventory.AddItem(game.Game.Content.Get<Item>("queen"), 1));
        game.Wait(1);
        game.Tap("q");
        game.Wait(0.8);
        game.SavePicture("moment-5-queen");

        game.ExpectNoFailures();
    }

    [Fact]
    public void Pictures_of_beach_battle_and_map_are_saved()
    {
        using var child = new BeachPlayer();
        child.Game.Wait(1);
        child.Game.SavePicture("moment-6-beach");
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2", "moment-7-battle");
        child.Battle!.Leave();
        child.Game.Until(() => child.World.PlayerTurn);
        child.Game.Tap("map");
        child.Game.Wait(1.5);
        child.Game.SavePicture("moment-8-map");
        child.Game.ExpectNoFailures();
    }

    private static BoardPiece Standing(Scene scene, int x, int y) =>
        scene.Find<Board>()!.GetPieces(new Cell(x, y), includeSubBoards: true).Single();
}
