namespace Pawnhollow;

/// <summary>How the icon of a <see cref="MapBeacon"/> is positioned.</summary>
public enum MapBeaconLayoutMode
{
    /// <summary>Follows the position of the beacon in the world.</summary>
    Fix,

    /// <summary>Stays where the screen layout puts it.</summary>
    Float,
}
