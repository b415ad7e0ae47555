namespace Pawnhollow;

/// <summary>Position of a <see cref="BeaconCompass"/>.</summary>
public enum BeaconCompassPosition
{
    /// <summary>Stays at its initial position.</summary>
    Static,

    /// <summary>Follows the guided piece with an offset.</summary>
    TrackAgent,

    /// <summary>At the edge of the window, in the direction of the beacon.</summary>
    CameraBorder,

    /// <summary>Like <see cref="CameraBorder"/>, but at most at a certain distance from the guided piece.</summary>
    CameraCenterRadius,
}
