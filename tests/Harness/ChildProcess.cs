namespace Pawnhollow.Tests;

/// <summary>A program that a test has started to kill it, seen from inside.</summary>
public static class ChildProcess
{
    /// <summary>
    /// Whoever started it holds its input open. When that process is gone, however it ended, nobody is left to kill this one, so it ends.
    /// </summary>
    public static void EndWithWhoStartedIt() => new Thread(() =>
    {
        Console.In.ReadToEnd();
        Environment.Exit(0);
    })
    { IsBackground = true }.Start();
}
