namespace Pawnhollow.Engine;

/// <summary>
/// Turns the visuals of its object into a mask: they are invisible, but clip all visuals in the same sorting group, and in groups inside
/// it, that ask for it with <see cref="Visual.Masking"/>. Outside of any group, the mask applies to all visuals that ask.
/// </summary>
public sealed class Mask : Component;
