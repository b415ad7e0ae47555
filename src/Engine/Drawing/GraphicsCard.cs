namespace Pawnhollow.Engine;

/// <summary>Who draws the pictures, for those who look into a failure.</summary>
public sealed record GraphicsCard(string Name, string Vendor, string Version, string Language);
