namespace Pawnhollow;

/// <summary>How a <see cref="VirtualCamera"/> is positioned.</summary>
public enum VirtualCameraFrameMode
{
    /// <summary>Stays at its own position.</summary>
    Fix,

    /// <summary>Follows the player's piece.</summary>
    Follow,

    /// <summary>Follows the player's piece while that rides a dolly cart along a path.</summary>
    CinematicDolly,
}
