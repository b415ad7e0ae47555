namespace Pawnhollow.Tests;

/// <summary>Somebody who often taps anywhere plays all chapters too.</summary>
[TakesLong]
public sealed class BadPlayerTests
{
    private const int MostTimes = 400;

    /// <summary>The short form begins in the third one.</summary>
    [Fact]
    public void WhoeverPlaysBadlyGetsToTheEndToo()
    {
        var random = new Random(LongRun.FirstSeed);
        using var child = LongRun.IsWanted ? new BeachPlayer(fromTitle: true) : Guidebook.Snow.Open();
        var guide = new ChapterGuide(child);
        try
        {
            for (var times = 0; child.Scene.Find<Fortress>() is not { FinalBattleWon: true }; times++)
            {
                if (times == MostTimes) throw new TimeoutException("The child has not come to the end.");
                guide.PlayBadly(random);
            }
            child.Game.ExpectNoFailures();
        }
        catch (Exception exception)
        {
            child.Game.Save("bad-player");
            throw new InvalidOperationException($"Seed {LongRun.FirstSeed}, in {child.Scene.Name}: {exception.Message}", exception);
        }
    }
}
