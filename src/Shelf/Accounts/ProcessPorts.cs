namespace Pawnhollow.Shelf;

/// <summary>Finds out on Windows where a program waits for others.</summary>
public static class ProcessPorts
{
    /// <summary>Fails where the system does not tell.</summary>
    public static IReadOnlyList<Port> GetListeningNetStatPortsForProcess(int pid) => ListeningOf(pid, OSUtils.GetNetStatPorts());

    public static IReadOnlyList<Port> ListeningOf(int pid, IEnumerable<Port> ports) => [.. ports.Where(port => port.Pid == pid && port.State == "LISTENING")];
}
