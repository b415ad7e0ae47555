namespace Pawnhollow.Tests;

/// <summary>After any random taps in a chapter nothing is broken, and it can still be finished.</summary>
[SlowTest]
public sealed class RandomChapterTests
{
    /// <summary>Upper limit for the random number of good moves before the random taps.</summary>
    private const int WholeWay = 75;

    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Chapter_can_be_finished_after_random_taps(string chapter)
    {
        var (games, taps) = LongTests.IsWanted ? (20, 1000) : (2, 120);
        LongTests.PlayAll(games, seed => Play(ChapterTestData.All[chapter], seed, taps));
    }

    private static void Play(ChapterTestData book, int seed, int taps)
    {
        var random = new Random(seed);
        using var child = book.Open();
        var game = child.Game;
        try
        {
            // Each game makes its random taps at another point of the chapter.
            var solver = new ChapterSolver(child);
            solver.Play(random.Next(WholeWay));
            for (var i = 0; i < taps; i++) child.TapRandomly(random);
            solver.Finish();
            game.ExpectNoFailures();
        }
        catch (Exception exception)
        {
            game.SavePicture($"random-{book.Chapter}-{seed}");
            throw new InvalidOperationException(
                $"Seed {seed}, in {game.Game.Scenes.Active?.Name}: {exception.Message}\n{string.Join('\n', game.Failures)}", exception);
        }
    }
}
