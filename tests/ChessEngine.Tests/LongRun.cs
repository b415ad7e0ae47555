namespace Pawnhollow.Tests;

/// <summary>Some tests have a long form that takes minutes. It runs with PAWNHOLLOW_LONG=1.</summary>
internal static class LongRun
{
    public static bool IsWanted => Environment.GetEnvironmentVariable("PAWNHOLLOW_LONG") == "1";
}
