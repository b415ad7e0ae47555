using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A trigger that is fulfilled while the player's piece is in an area of the world. It does not depend on the position of the camera.
/// </summary>
public sealed class VirtualCameraAreaTrigger(Area area) : VirtualCameraTrigger
{
    public override bool IsFulfilled(Vector2? target) => target is { } place && area.Contains(place);
}
