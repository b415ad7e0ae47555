namespace Pawnhollow.Tests;

/// <summary>Somebody who often taps anywhere plays all chapters too.</summary>
[SlowTest]
public sealed class BadPlayerTests
{
    private const int MaxTimes = 400;

    /// <summary>The short form begins in the third one.</summary>
    [Fact]
    public void WhoeverPlaysBadlyGetsToTheEndToo()
    {
        var random = new Random(LongTests.FirstSeed);
        using var child = LongTests.IsWanted ? new BeachPlayer(fromTitle: true) : ChapterTestData.Snow.Open();
        var solver = new ChapterSolver(child);
        try
        {
            for (var times = 0; child.Scene.Find<Fortress>() is not { FinalBattleWon: true }; times++)
            {
                if (times == MaxTimes) throw new TimeoutException("The child has not come to the end.");
                solver.PlayBadly(random);
            }
            child.Game.ExpectNoFailures();
        }
        catch (Exception exception)
        {
            child.Game.SavePicture("bad-player");
            throw new InvalidOperationException($"Seed {LongTests.FirstSeed}, in {child.Scene.Name}: {exception.Message}", exception);
        }
    }
}
