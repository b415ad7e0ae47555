namespace Pawnhollow.Shelf;

/// <summary>What a <see cref="TransformAnimator"/> changes of an object. The last four are for the interface only.</summary>
public enum TransformType
{
    /// <summary>Its place in the world.</summary>
    Position = 0,
    LocalPosition = 1,

    /// <summary>In the world, in degrees against the clock.</summary>
    Rotation = 2,
    LocalRotation = 3,
    LocalScale = 4,
    AnchorPosition = 5,
    AnchorMax = 6,
    AnchorMin = 7,
    SizeDelta = 8,
}
