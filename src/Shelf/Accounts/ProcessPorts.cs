namespace Pawnhollow.Shelf;

/// <summary>Finds the ports on which a process listens (Windows only).</summary>
public static class ProcessPorts
{
    /// <summary>Throws if the system does not provide this information.</summary>
    public static IReadOnlyList<Port> GetListeningNetStatPortsForProcess(int pid) => ListeningOf(pid, OSUtils.GetNetStatPorts());

    public static IReadOnlyList<Port> ListeningOf(int pid, IEnumerable<Port> ports) => [.. ports.Where(port => port.Pid == pid && port.State == "LISTENING")];
}
