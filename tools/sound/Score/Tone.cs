namespace Pawnhollow.Sound;

/// <summary>A note as it is written: where it begins and how long it lasts, in beats, and its pitch.</summary>
internal readonly record struct Tone(double Beat, double Length, double Pitch);
