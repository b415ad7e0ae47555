namespace Pawnhollow.Engine;

/// <summary>The GPU that renders the game, as named in the log and in problem reports.</summary>
public sealed record GpuInfo(string Name, string Vendor, string Version, string Language);
