using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// An arrow that points from the player's piece to the next beacon if that is out of view or far away. It is on a canvas, so lengths are in
/// the units of its parent.
/// </summary>
public sealed class BeaconCompass : Component
{
    /// <summary>The frame rate to which <see cref="RotationalDamping"/> refers.</summary>
    private const float FramesPerSecond = 30;

    /// <summary>Radius of the picture, in units.</summary>
    private const float Radius = 0.6f;

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Self] private readonly BeaconCompassRenderer renderer = null!;

    private Beacon? nearest;
    private Vector2 velocity;

    /// <summary>The agent that it guides. By default the one of the <see cref="BeaconSystem"/>, which is the player's piece.</summary>
    public BeaconAgent? BeaconAgent { get => field.IfAlive() ?? beaconSystem.BeaconAgent.IfAlive(); set; }

    public BeaconCompassPosition PositionMode { get; init; }

    /// <summary>Angle in degrees at which the arrow is drawn; 0 if it points to the right.</summary>
    public float RotationalOffset { get; init; }

    /// <summary>Share of the remaining rotation that it makes in 1/30 s.</summary>
    public float RotationalDamping { get; init; } = 0.3f;

    /// <summary>Approximate time to slide to another position, in seconds.</summary>
    public float PositionModeCameraDuration { get; init; } = 0.3f;

    /// <summary>Margin to the edge of the window, to obstacles and to <see cref="PositionModeCameraCenterRadius"/>.</summary>
    public float PositionModeCameraBorderOffset { get; init; } = 0.1f;

    /// <summary>Maximum distance from the player's piece.</summary>
    public float PositionModeCameraCenterRadius { get; init; } = 3;

    public Vector2 PositionModeTrackAgentOffset { get; init; }

    /// <summary>Distance in the world below which a visible beacon needs no compass. With 0 it always needs one.</summary>
    public float BeaconVisibilityRadius { get; init; }

    /// <summary>Rectangles that it must not cover, such as HUD buttons.</summary>
    public Func<IEnumerable<SKRect>> Obstacles { get; init; } = () => [];

    /// <summary>Whether the visible arrow covers a point of the world.</summary>
    public bool Covers(Vector2 point) => renderer.Visible && GameObject.ToLocal(point).Length() < Radius;

    private Vector2 Here => ToParent(BeaconAgent!.GameObject.WorldPosition);

    protected override void Update()
    {
        var isNeeded = IsNeeded();
        if (isNeeded && !renderer.Visible && nearest.IfAlive() is not null)
        {
            GameObject.Rotation = Angle;
            velocity = Vector2.Zero;
            if (FindPosition() is { } place) GameObject.Position = place;
        }
        renderer.Visible = isNeeded;
    }

    protected override void LateUpdate()
    {
        if (!renderer.Visible || nearest.IfAlive() is null || BeaconAgent is null) return;
        var left = MathF.IEEERemainder(Angle - GameObject.Rotation, 360);
        GameObject.Rotation += left * (1 - MathF.Pow(1 - RotationalDamping, GameObject.DeltaTime * FramesPerSecond));
        if (FindPosition() is not { } place) return;
        GameObject.Position = PositionMode == BeaconCompassPosition.TrackAgent
            ? place
            : Smoothing.Follow(GameObject.Position, place, ref velocity, PositionModeCameraDuration, GameObject.DeltaTime);
    }

    protected override void OnDisabled() => renderer.Visible = false;

    private float Angle
    {
        get
        {
            var direction = ToParent(nearest!.GameObject.WorldPosition) - Here;
            return MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI - RotationalOffset;
        }
    }

    /// <summary>Whether the arrow is needed. Sets <see cref="nearest"/> to its target.</summary>
    private bool IsNeeded()
    {
        if (!beaconSystem.BeaconGroupsActive.Any() || BeaconAgent is not { } agent) return false;
        var place = agent.GameObject.WorldPosition;
        if (beaconSystem.BeaconVisibles.Count == 0)
        {
            if (beaconSystem.GetNearestBeacon(place) is not { } unseen) return false;
            nearest = unseen;
            return true;
        }
        if (agent.BeaconVisibilityArea is null && BeaconVisibilityRadius <= 0) return true;
        nearest = beaconSystem.GetNearestBeacon(place);
        if (nearest is null) return true;
        var goal = nearest.GameObject.WorldPosition;
        var isNear = agent.BeaconVisibilityArea?.Contains(goal) ?? Vector2.Distance(place, goal) < BeaconVisibilityRadius;
        nearest = beaconSystem.GetNearestVisibleBeaconToGoal(nearest);
        return !isNear;
    }

    /// <summary>The target position, or null if the arrow should stay where it is.</summary>
    private Vector2? FindPosition()
    {
        if (PositionMode == BeaconCompassPosition.Static || BeaconAgent is null) return null;
        var here = Here;
        if (PositionMode == BeaconCompassPosition.TrackAgent) return here + PositionModeTrackAgentOffset;
        var direction = ToParent(nearest!.GameObject.WorldPosition) - here;
        if (Game.Display.Camera is not { View: var view } || direction.Length() <= 1e-5f) return null;
        direction = Vector2.Normalize(direction);
        var (low, high) = (ToParent(new Vector2(view.Left, view.Top)), ToParent(new Vector2(view.Right, view.Bottom)));
        var bounds = new SKRect(low.X, low.Y, high.X, high.Y);
        bounds.Inflate(-PositionModeCameraBorderOffset, -PositionModeCameraBorderOffset);
        // The piece is outside these bounds: place the arrow at the nearest point inside.
        if (!bounds.Contains(here.X, here.Y))
            return Vector2.Clamp(here, new Vector2(bounds.Left, bounds.Top), new Vector2(bounds.Right, bounds.Bottom));
        var distance = DistanceToEdge(bounds, here, direction);
        foreach (var obstacle in Obstacles())
        {
            var around = obstacle;
            around.Inflate(PositionModeCameraBorderOffset, PositionModeCameraBorderOffset);
            if (DistanceToBox(around, here, direction) is { } hit) distance = Math.Min(distance, hit);
        }
        if (PositionMode == BeaconCompassPosition.CameraCenterRadius)
            distance = Math.Min(distance, PositionModeCameraCenterRadius - PositionModeCameraBorderOffset);
        return here + direction * distance;
    }

    private Vector2 ToParent(Vector2 place) => GameObject.Parent?.ToLocal(place) ?? place;

    /// <summary>Distance from a point inside a box to its edge, in the given direction.</summary>
    private static float DistanceToEdge(SKRect box, Vector2 from, Vector2 direction) => Math.Min(
        direction.X == 0 ? float.PositiveInfinity : ((direction.X > 0 ? box.Right : box.Left) - from.X) / direction.X,
        direction.Y == 0 ? float.PositiveInfinity : ((direction.Y > 0 ? box.Bottom : box.Top) - from.Y) / direction.Y);

    /// <summary>Distance from a point outside a box to the box in the given direction, or null if it misses the box.</summary>
    private static float? DistanceToBox(SKRect box, Vector2 from, Vector2 direction)
    {
        var distance = Math.Max(
            direction.X == 0 ? float.NegativeInfinity : ((direction.X > 0 ? box.Left : box.Right) - from.X) / direction.X,
            direction.Y == 0 ? float.NegativeInfinity : ((direction.Y > 0 ? box.Top : box.Bottom) - from.Y) / direction.Y);
        if (distance < 0) return null;
        var hit = from + direction * distance;
        return hit.X >= box.Left - 0.01f && hit.X <= box.Right + 0.01f && hit.Y >= box.Top - 0.01f && hit.Y <= box.Bottom + 0.01f
            ? distance : null;
    }
}
