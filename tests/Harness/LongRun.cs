namespace Pawnhollow.Tests;

/// <summary>Some tests have a short form for every day and a long one that takes minutes, for PAWNHOLLOW_LONG=1.</summary>
public static class LongRun
{
    public static bool IsWanted => Environment.GetEnvironmentVariable("PAWNHOLLOW_LONG") == "1";
}
