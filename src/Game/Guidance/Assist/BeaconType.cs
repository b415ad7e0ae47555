namespace Pawnhollow;

/// <param name="MandatoryHideOnAccomplishment">
/// Whether beacons of this type are always hidden when their goal is reached. Others can stay.
/// </param>
public sealed record BeaconType(bool MandatoryHideOnAccomplishment = true);
