using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Plays all chapters one after the other by taps alone.</summary>
[SlowTest]
public sealed class StoryTests
{
    [Fact]
    public void Story_can_be_played_from_title_to_end()
    {
        using var child = new BeachPlayer(fromTitle: true);
        var game = child.Game;
        foreach (var (book, next) in ChapterTestData.Story.Zip([.. ChapterTestData.Story.Skip(1), null]))
        {
            ExpectSigns(child);
            foreach (var (board, number) in book.Boards.Select((board, index) => (board, index + 1)))
            {
                // The player can go on at once after reaching another board.
                Assert.True(child.LastWait <= 1.8, $"The way to board {number} of {book.Chapter} ended with a wait of {child.LastWait:0.0} s.");
                game.Wait(1);
                board(child);
            }
            if (next is null) break;
            if (child.Scene.Find<ChapterExitGate>() is not null)
                game.Until(() => child.Scene.Find<WonScreen>()!.IsOpen, 12, "a celebration of the end");
            var belongings = Look(child);
            child.GoThroughGate();
            Assert.Equal(next.Chapter, child.Scene.Name);
            // Going back through the gate and forth again does not finish the chapter a second time.
            var arrival = child.PlayerPiece.Cell;
            child.GoThroughGate(back: true);
            Assert.Equal((book.Chapter, true, 1), (child.Scene.Name, book.IsGoal(child.PlayerPiece.Cell), CountEnds()));
            child.GoThroughGate();
            Assert.Equal((next.Chapter, arrival, 0), (child.Scene.Name, child.PlayerPiece.Cell, CountEnds()));
            Assert.Equal(belongings, Look(child));
        }
        SeeTheEnd(child);
        // The last opponent can be played again, and hints now lead to him.
        child.GoTo("15,8");
        Assert.Equal(ChapterDriver.ParseCell("15,7", ChapterTestData.Castle.Rows), child.Scene.Find<HintFinder>()!.FindPath()[^1]);
        child.EnterBattle("15,7");
        game.SavePicture("story-again");
        child.GiveUpBattle();
        Assert.Equal((5, 6), (child.Count("crown"), ChessPieces.Kinds.Values.Count(piece => child.Count(piece) == 1)));
        Assert.Equal(1, CountEnds());
        Assert.Equal("", TellUnplaced(child));
        // Analytics report each finished chapter once, however often the player went back and forth.
        Assert.Equal(ChapterTestData.Story.Select((_, index) => $"{index}"), game.Events.Where(told => told.StartsWith("Complete Level", StringComparison.Ordinal))
            .Select(told => told[^2..^1]));
        game.ExpectNoFailures();

        int CountEnds() => child.Scene.Find<WorldContext>()!.FinishedCount;
    }

    /// <summary>Lists items that are neither in the initial inventory nor explained by the item ledger.</summary>
    private static string TellUnplaced(ChapterDriver child)
    {
        var (deals, beginning) = (child.Scene.Services.Get<InventorySystem>().ItemLedger.Deals, child.Game.Game.Content.Get<Inventory>("Beginning"));
        return string.Join(", ", child.Inventory.Layers.SelectMany(layer => layer.InventoryItems).Select(entry => entry.Item).Distinct()
            .Select(item =>
                (item.Name, Amount: child.Inventory.Count(item) - beginning.Count(item) - deals.Where(ledgerEntry =>
                ledgerEntry.Item == item.Name).Sum(ledgerEntry => ledgerEntry.Amount)))
            .Where(one => one.Amount != 0).Select(one => $"{one.Amount} {one.Name}"));
    }

    /// <summary>The final film starts by itself. A tap anywhere shows the primary button, which stays and leads to the map.</summary>
    private static void SeeTheEnd(ChapterDriver child)
    {
        var game = child.Game;
        var screens = child.Scene.Services.Get<Screens>();
        game.Until(() => screens.Open is [CutsceneSheet], 15, "the film of the end");
        game.Wait(1);
        game.Tap(new Vector2(300, 300));
        game.Wait(0.6);
        Assert.NotNull(game.Game.Input.Find("go on"));
        game.Wait(5);
        game.Tap("go on");
        game.Until(() => child.Scene.Find<BoardSequence>()!.IsMapOpen, 5);
        game.Wait(1);
        game.SavePicture("story-end");
        game.Tap("close map");
        game.Wait(1);
    }

    /// <summary>The map shows to which chapters the gates lead.</summary>
    private static void ExpectSigns(ChapterDriver child)
    {
        var game = child.Game;
        game.Tap("map");
        game.Wait(1.5);
        game.SavePicture($"{child.Scene.Name}-map");
        var signs = child.Scene.All<MapBeacon>().Select(beacon => beacon.BeaconType.IconTemplate().GameObject.Name).ToArray();
        var gates = ChapterTestData.Story.Select(book => ((Chapter)game.Game.Content.Get<SceneTemplate>(book.Chapter)).MapIcon).ToList();
        var here = gates.IndexOf(((Chapter)game.Game.Content.Get<SceneTemplate>(child.Scene.Name)).MapIcon);
        Assert.Equal(gates.Where((_, chapter) => Math.Abs(chapter - here) == 1), gates.Where(signs.Contains));
        Assert.DoesNotContain("visited", signs);
        game.Tap("close map");
        game.Wait(1);
    }

    /// <summary>All items of the player with their amounts.</summary>
    private static string[] Look(ChapterDriver child) => [.. child.Inventory.Layers.SelectMany(layer => layer.InventoryItems)
        .Where(one => one.Amount > 0).Select(one => $"{one.Amount} {one.Name}").Order()];
}
