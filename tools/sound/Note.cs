namespace Pawnhollow.Sound;

/// <summary>A note: start and length in seconds, its pitch, the pitch to which it glides, and its loudness (1 is normal).</summary>
internal sealed record Note(double Start, double Length, double Pitch, double To, double Loudness, string Instrument);
