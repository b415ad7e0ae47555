namespace Pawnhollow;

/// <summary>Where a <see cref="VirtualCamera"/> looks.</summary>
public enum VirtualCameraFrameMode
{
    /// <summary>Where it was put.</summary>
    Fix,

    /// <summary>At the child's piece.</summary>
    Follow,

    /// <summary>At the child's piece, while that rides along a path.</summary>
    CinematicDolly,
}
