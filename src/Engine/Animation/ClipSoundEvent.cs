namespace Pawnhollow.Engine;

/// <summary>A moment at which nothing is called, but something is heard.</summary>
public sealed record ClipSoundEvent(float Time, string Name, float Volume = 1) : ClipEvent(Time, Name);
