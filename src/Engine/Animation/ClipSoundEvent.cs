namespace Pawnhollow.Engine;

/// <summary>Plays a sound at a time of the clip.</summary>
public sealed record ClipSoundEvent(float Time, string Name, float Volume = 1) : ClipEvent(Time, Name);
