namespace Pawnhollow.Backend;

/// <summary>A port of this machine, and which program has it.</summary>
public sealed record Port(int PortNumber, string ProcessName, string Protocol, string State, int Pid)
{
    public override string ToString() => $"{ProcessName} ({Protocol} port {PortNumber})";
}
