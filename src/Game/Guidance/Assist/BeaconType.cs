namespace Pawnhollow;

/// <summary>A kind of beacon.</summary>
/// <param name="MandatoryHideOnAccomplishment">Whether it always goes when its goal is reached. Others can stay.</param>
public sealed record BeaconType(bool MandatoryHideOnAccomplishment = true);
