namespace Pawnhollow;

/// <summary>Where a <see cref="BeaconCompass"/> is.</summary>
public enum BeaconCompassPosition
{
    /// <summary>Where it was put.</summary>
    Static,

    /// <summary>Beside the piece that is led.</summary>
    TrackAgent,

    /// <summary>At the edge of the window, in the direction of the beacon.</summary>
    CameraBorder,

    /// <summary>The same, but not farther away than a certain distance.</summary>
    CameraCenterRadius,
}
