using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Desktop;

/// <summary>
/// Tells how long the program has been running, and how much the processor has worked for it, for those who measure its start.
/// </summary>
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
