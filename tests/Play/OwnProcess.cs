using System.Diagnostics;

namespace Pawnhollow.Tests;

/// <summary>Runs an explicit test of this project in its own process, so that it can be killed or its memory measured.</summary>
internal static class OwnProcess
{
    /// <param name="test">Name of the test method.</param>
    /// <param name="of">Class of the test.</param>
    /// <param name="environment">Environment variables to set; null removes one.</param>
    public static Process Start(string test, Type of, params IEnumerable<(string Name, string? Value)> environment)
    {
        var start = new ProcessStartInfo(ChildProcess.PathOf("Play"), ["-explicit", "only", "-method", $"{of.FullName}.{test}"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        foreach (var (name, value) in environment) start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
