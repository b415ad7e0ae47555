using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Backend;

/// <summary>Finds the program that uses a port (Windows only).</summary>
public static class OSUtils
{
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(5);

    /// <summary>Returns all ports in use. Throws an <see cref="IOException"/> if netstat fails or is missing.</summary>
    public static IReadOnlyList<Port> GetNetStatPorts()
    {
        try
        {
            using var netstat = Process.Start(new ProcessStartInfo("netstat", ["-a", "-n", "-o"]) { RedirectStandardOutput = true, CreateNoWindow = true })!;
            var output = netstat.StandardOutput.ReadToEnd();
            if (!netstat.WaitForExit(Timeout) || netstat.ExitCode != 0) throw new IOException("it timed out or returned an error code.");
            return ParseNetstatOutput(output);
        }
        catch (Exception exception) when (exception is Win32Exception or IOException)
        {
            throw new IOException($"Running netstat failed: {exception.Message}", exception);
        }
    }

    /// <summary>
    /// Parses netstat output. Keeps only lines that contain all <paramref name="filters"/>, such as a process id and "LISTENING".
    /// </summary>
    public static IReadOnlyList<Port> ParseNetstatOutput(string output, params IReadOnlyList<string> filters) =>
    [
        .. output.ReplaceLineEndings("\n").Split('\n').Where(line => filters.All(line.Contains))
            .Select(line => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)).Select(Read).OfType<Port>(),
    ];

    /// <summary>Parses a line such as "TCP [::1]:5123 [::]:0 LISTENING 812"; UDP lines have no state. Returns null for headings.</summary>
    private static Port? Read(string[] parts)
    {
        var isTcp = parts is ["TCP", _, _, _, _];
        if (!isTcp && parts is not ["UDP", _, _, _]) return null;
        var address = parts[1];
        var pid = int.Parse(parts[^1], CultureInfo.InvariantCulture);
        return new Port(int.Parse(address[(address.LastIndexOf(':') + 1)..], CultureInfo.InvariantCulture), LookupProcess(pid),
            parts[0] + (address.StartsWith('[') ? "v6" : "v4"), isTcp ? parts[3] : "", pid);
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
