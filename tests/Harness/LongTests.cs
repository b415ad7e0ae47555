using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// Some tests have a short form for every day and a long one that takes minutes, for PAWNHOLLOW_LONG=1. Those that play by chance play
/// otherwise with another number in PAWNHOLLOW_SEED.
/// </summary>
public static class LongTests
{
    public static bool IsWanted => Environment.GetEnvironmentVariable("PAWNHOLLOW_LONG") == "1";

    /// <summary>For the first of several games; the others have the numbers after it.</summary>
    public static int FirstSeed { get; } = int.Parse(Environment.GetEnvironmentVariable("PAWNHOLLOW_SEED") ?? "0",
        CultureInfo.InvariantCulture);

    /// <summary>Plays so many games, each with a seed of its own. Only a few at once: all other tests need threads meanwhile, too.</summary>
    public static void PlayAll(int games, Action<int> play, int atOnce = 4) =>
        Parallel.For(FirstSeed, FirstSeed + games, new ParallelOptions { MaxDegreeOfParallelism = atOnce }, play);
}
