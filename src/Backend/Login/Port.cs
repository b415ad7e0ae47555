namespace Pawnhollow.Backend;

/// <summary>A local port and the process that uses it.</summary>
public sealed record Port(int PortNumber, string ProcessName, string Protocol, string State, int Pid)
{
    public override string ToString() => $"{ProcessName} ({Protocol} port {PortNumber})";
}
