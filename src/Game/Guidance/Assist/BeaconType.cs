namespace Pawnhollow;

/// <summary>A type of beacons. Compared by reference, because two types can have the same settings.</summary>
public sealed class BeaconType
{
    /// <summary>Whether beacons of this type are always hidden when their goal is reached. Others can stay.</summary>
    public bool MandatoryHideOnAccomplishment { get; init; } = true;
}
