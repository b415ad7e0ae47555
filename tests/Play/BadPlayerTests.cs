namespace Pawnhollow.Tests;

/// <summary>A player who often taps at random can finish the whole story.</summary>
[SlowTest]
public sealed class BadPlayerTests
{
    private const int MaxTimes = 400;

    /// <summary>The short form starts in the third chapter.</summary>
    [Fact]
    public void Story_can_be_finished_despite_many_random_taps()
    {
        var random = new Random(LongTests.FirstSeed);
        using var child = LongTests.IsWanted ? new BeachPlayer(fromTitle: true) : ChapterTestData.Snow.Open();
        var solver = new ChapterSolver(child);
        try
        {
            for (var times = 0; child.Scene.Find<Fortress>() is not { FinalBattleWon: true }; times++)
            {
                if (times == MaxTimes) throw new TimeoutException("The child has not come to the end.");
                solver.PlayWithRandomTaps(random);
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
