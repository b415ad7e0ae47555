namespace Pawnhollow.Shelf;

/// <summary>Where a sound is played.</summary>
public enum AudioPosition
{
    /// <summary>At the camera, so that distance does not lower the volume.</summary>
    AtCamera = 0,

    /// <summary>At the position of the object.</summary>
    AtPoint = 1,
}
