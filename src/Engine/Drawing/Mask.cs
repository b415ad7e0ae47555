namespace Pawnhollow.Engine;

/// <summary>
/// Makes a mask of what its object shows: not seen itself, it cuts the visuals of its sorting group, and of groups in that,
/// which ask for it with <see cref="Visual.Masking"/>. Outside of any group it cuts all that ask.
/// </summary>
public sealed class Mask : Component;
