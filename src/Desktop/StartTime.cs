using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Desktop;

/// <summary>Prints the time since the process started and its CPU time, in milliseconds. Used to measure the startup.</summary>
internal static class StartTime
{
    public static int Print()
    {
        using var process = Process.GetCurrentProcess();
        var time = (TimeProvider.System.Now - process.StartTime).TotalMilliseconds;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{time:0} {process.TotalProcessorTime.TotalMilliseconds:0}"));
        return 0;
    }
}
