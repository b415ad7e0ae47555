namespace Pawnhollow;

/// <summary>Where the picture of a <see cref="MapBeacon"/> is.</summary>
public enum MapBeaconLayoutMode
{
    /// <summary>Where the beacon is in the world.</summary>
    Fix,

    /// <summary>Where the layout of the screen has it.</summary>
    Float,
}
