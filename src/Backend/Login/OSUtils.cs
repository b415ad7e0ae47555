using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Backend;

/// <summary>Finds out on Windows which program has a port that the game needs.</summary>
public static class OSUtils
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(5);

    /// <summary>All ports that are in use. Fails where the system does not tell.</summary>
    public static IReadOnlyList<Port> GetNetStatPorts()
    {
        try
        {
            using var netstat = Process.Start(new ProcessStartInfo("netstat", ["-a", "-n", "-o"]) { RedirectStandardOutput = true, CreateNoWindow = true })!;
            var output = netstat.StandardOutput.ReadToEnd();
            if (!netstat.WaitForExit(Timeout) || netstat.ExitCode != 0) throw new IOException("it did not end well.");
            return ParseNetstatOutput(output);
        }
        catch (Exception exception) when (exception is Win32Exception or IOException)
        {
            throw new IOException($"Failed running Netstat {exception.Message}", exception);
        }
    }

    /// <summary>Of the lines of netstat those that hold all of these texts, such as the number of a process and "LISTENING".</summary>
    public static IReadOnlyList<Port> ParseNetstatOutput(string output, params IReadOnlyList<string> filters) =>
    [
        .. output.ReplaceLineEndings("\n").Split('\n').Where(line => filters.All(line.Contains))
            .Select(line => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)).Select(Read).OfType<Port>(),
    ];

    /// <summary>A line such as "TCP [::1]:5123 [::]:0 LISTENING 812"; one for UDP has no state. Null for headlines.</summary>
    private static Port? Read(string[] parts)
    {
        var isTcp = parts is ["TCP", _, _, _, _];
        if (!isTcp && parts is not ["UDP", _, _, _]) return null;
        var place = parts[1];
        var pid = int.Parse(parts[^1], CultureInfo.InvariantCulture);
        return new Port(int.Parse(place[(place.LastIndexOf(':') + 1)..], CultureInfo.InvariantCulture), LookupProcess(pid),
            parts[0] + (place.StartsWith('[') ? "v6" : "v4"), isTcp ? parts[3] : "", pid);
    }

    private static string LookupProcess(int pid)
    {
        try
        {
            using var process = Process.GetProcessById(pid);
            return process.ProcessName;
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
        {
            return "-";
        }
    }
}
