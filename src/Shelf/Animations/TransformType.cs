namespace Pawnhollow.Shelf;

/// <summary>The property that a <see cref="TransformAnimator"/> changes. The last four exist only for interface elements.</summary>
public enum TransformType
{
    /// <summary>Position in the world.</summary>
    Position = 0,
    LocalPosition = 1,

    /// <summary>Rotation in the world, in degrees anticlockwise.</summary>
    Rotation = 2,
    LocalRotation = 3,
    LocalScale = 4,
    AnchorPosition = 5,
    AnchorMax = 6,
    AnchorMin = 7,
    SizeDelta = 8,
}
