namespace Pawnhollow.Tests;

/// <summary>However wildly somebody taps on the beach, nothing breaks, and whoever knows the way can still finish the chapter.</summary>
public sealed class RandomBeachTests
{
    /// <summary>How many steps the way to the gate takes.</summary>
    private const int WholeWay = 75;

    [Fact]
    public void WhateverOneTapsTheChapterCanBeFinished()
    {
        var (games, taps) = LongRun.IsWanted ? (20, 1000) : (2, 120);
        Parallel.For(
            LongRun.FirstSeed, LongRun.FirstSeed + games, new ParallelOptions { MaxDegreeOfParallelism = 4 }, seed => Play(seed, taps));
    }

    private static void Play(int seed, int taps)
    {
        var random = new Random(seed);
        using var child = new BeachPlayer();
        var game = child.Game;
        try
        {
            // Each of them goes wild somewhere else.
            var guide = new BeachGuide(child);
            guide.Play(random.Next(WholeWay));
            for (var i = 0; i < taps; i++) child.TapWildly(random);
            guide.Finish();
            game.ExpectNoFailures();
        }
        catch (Exception exception)
        {
            game.Save($"random-{seed}");
            throw new InvalidOperationException(
                $"Seed {seed}, in {game.Game.Scenes.Active?.Name}: {exception.Message}\n{string.Join('\n', game.Failures)}", exception);
        }
    }
}
