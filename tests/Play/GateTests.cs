using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>One chapter leads into the next, and back.</summary>
public sealed class GateTests
{
    [Fact]
    public void TheGateOfTheBeachLeadsToTheMeadowAndBack()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            child.Begin("18,2");
            child.Enter("19,2");
            child.Fight("19,3-20,3 20,3-20,4 20,4-23,4");
            child.Walk("24,3 25,2");
            child.Game.Until(() => child.Scene.Find<WonScreen>()!.IsOpen);
            child.EndCelebration();
            child.Game.Wait(1);
            // Nobody knocks, so the rabbit opens by itself.
            child.Game.Until(() => child.Scene.Find<LastGate>()!.IsOpen, 8);
            GoThrough(child, "26,2", Guidebook.Meadow);
            Assert.Equal((1, ChapterPlayer.Read("1,21", 24)), (child.Count("rook"), child.Leader.Cell));
            child.Walk("2,21 1,21");
            GoThrough(child, "0,21", Guidebook.Beach);
            Assert.Equal(BeachPlayer.At("25,2"), child.Leader.Cell);
            child.Game.ExpectNoFailures();
        }
        // Who has been there before finds the gate open.
        using (var again = new BeachPlayer(folder))
        {
            GoThrough(again, "26,2", Guidebook.Meadow);
            again.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    private static void GoThrough(ChapterPlayer child, string gate, Guidebook to)
    {
        child.Game.Wait(1);
        child.Game.Tap(ChapterPlayer.Read(gate, Guidebook.All[child.Scene.Name].Rows));
        child.GoOn(to.Chapter, to.Rows);
        child.Game.Wait(1);
    }
}
