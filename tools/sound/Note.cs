namespace Pawnhollow.Sound;

/// <summary>One note: start and length in seconds, its pitch and the one to which it glides, its loudness (1 is normal).</summary>
internal sealed record Note(double Start, double Length, double Pitch, double To, double Loudness, string Instrument);
