using System.Diagnostics;

namespace Pawnhollow.Tests;

/// <summary>Runs a test of this project that is explicit in a process of its own: one that is killed, or whose memory is measured.</summary>
internal static class OwnProcess
{
    /// <param name="test">The test.</param>
    /// <param name="of">Its class.</param>
    /// <param name="environment">What it is told by variables of its environment; null takes one away.</param>
    public static Process Start(string test, Type of, params IEnumerable<(string Name, string? Value)> environment)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Play"), ["-explicit", "only", "-method", $"{of.FullName}.{test}"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        foreach (var (name, value) in environment) start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
