namespace Pawnhollow.Engine;

/// <summary>The graphics card that draws the pictures, as the log and reports name it.</summary>
public sealed record GpuInfo(string Name, string Vendor, string Version, string Language);
