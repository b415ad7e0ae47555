using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Desktop;

/// <summary>Tells how long the program has been running, for those who measure its start.</summary>
internal static class StartTime
{
    public static int Print()
    {
        using var process = Process.GetCurrentProcess();
        Console.WriteLine((DateTime.Now - process.StartTime).TotalMilliseconds.ToString("0", CultureInfo.InvariantCulture));
        return 0;
    }
}
