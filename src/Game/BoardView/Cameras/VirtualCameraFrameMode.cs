namespace Pawnhollow;

/// <summary>How a <see cref="VirtualCamera"/> is positioned.</summary>
public enum VirtualCameraFrameMode
{
    /// <summary>Stays at its own position.</summary>
    Fix,

    /// <summary>Follows the player's piece.</summary>
    Follow,

    /// <summary>Follows a dolly cart once along its path. After that, the camera switches off.</summary>
    CinematicDolly,
}
