using System.Numerics;

namespace Pawnhollow;

/// <summary>An area in which the child's piece has to be. It lies in the world, wherever the camera is.</summary>
public sealed class VirtualCameraAreaTrigger(Area area) : VirtualCameraTrigger
{
    public Area Area => area;

    public override bool IsFulfilled(Vector2? target) => target is { } place && area.Contains(place);
}
