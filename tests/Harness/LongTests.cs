using System.Collections.Concurrent;
using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// Some tests have a short form for every day and a long one that takes minutes: set PAWNHOLLOW_LONG=1 for that. Another number in
/// PAWNHOLLOW_SEED changes the course of tests that play at random.
/// </summary>
public static class LongTests
{
    public static bool IsWanted => Environment.GetEnvironmentVariable("PAWNHOLLOW_LONG") == "1";

    /// <summary>Seed of the first of several games; the others use the numbers after it.</summary>
    public static int FirstSeed { get; } = int.Parse(Environment.GetEnvironmentVariable("PAWNHOLLOW_SEED") ?? "0",
        CultureInfo.InvariantCulture);

    /// <summary>
    /// Plays this many games, each with its own seed, and throws the failures of all. Only a few run in parallel, because all other tests need threads, too.
    /// </summary>
    public static void PlayAll(int games, Action<int> play, int atOnce = 4)
    {
        var failures = new ConcurrentQueue<Exception>();
        Parallel.For(FirstSeed, FirstSeed + games, new ParallelOptions { MaxDegreeOfParallelism = atOnce }, seed =>
        {
            try
            {
                play(seed);
            }
            catch (Exception exception)
            {
                failures.Enqueue(exception);
            }
        });
        if (!failures.IsEmpty) throw new AggregateException(failures);
    }
}
