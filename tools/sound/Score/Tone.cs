namespace Pawnhollow.Sound;

/// <summary>A note in a score: start and length in beats, and its pitch.</summary>
internal readonly record struct Tone(double Beat, double Length, double Pitch);
