using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// An arrow that points from the child's piece to the next beacon when that is out of sight or far away. It lives on a canvas: lengths are
/// those of its parent.
/// </summary>
public sealed class BeaconCompass : Component
{
    /// <summary>To which frames the damping belongs.</summary>
    private const float FramesPerSecond = 30;

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Self] private readonly BeaconCompassRenderer renderer = null!;

    private Beacon? nearest;
    private Vector2 velocity;

    /// <summary>Whom it leads. Without a choice it is whom the beacons lead: the child's piece.</summary>
    public BeaconAgent? BeaconAgent { get => field.IfAlive() ?? beaconSystem.BeaconAgent.IfAlive(); set; }

    public BeaconCompassPosition PositionMode { get; init; }

    /// <summary>In degrees, for an arrow that was not drawn pointing to the right.</summary>
    public float RotationalOffset { get; init; }

    /// <summary>Which part of the turn that is left it makes in a thirtieth of a second.</summary>
    public float RotationalDamping { get; init; } = 0.3f;

    /// <summary>About how many seconds it slides to another place.</summary>
    public float PositionModeCameraDuration { get; init; } = 0.3f;

    /// <summary>How far it stays from the edge of the window, and within its radius.</summary>
    public float PositionModeCameraBorderOffset { get; init; } = 0.1f;

    /// <summary>How far it goes from the child's piece.</summary>
    public float PositionModeCameraCenterRadius { get; init; } = 3;

    public Vector2 PositionModeTrackAgentOffset { get; init; }

    /// <summary>In the world: a beacon that is nearer than this needs no compass while it is in view. At 0, all need one.</summary>
    public float BeaconVisibilityRadius { get; init; }

    /// <summary>What it goes round on its way along the edge, such as buttons.</summary>
    public Func<IEnumerable<SKRect>> Obstacles { get; init; } = () => [];

    private Vector2 Here => ToParent(BeaconAgent!.GameObject.WorldPosition);

    protected override void Update()
    {
        var isNeeded = IsNeeded();
        if (isNeeded && !renderer.Visible && nearest.IfAlive() is not null)
        {
            GameObject.Rotation = Angle;
            velocity = Vector2.Zero;
            if (FindPlace() is { } place) GameObject.Position = place;
        }
        renderer.Visible = isNeeded;
    }

    protected override void LateUpdate()
    {
        if (!renderer.Visible || nearest.IfAlive() is null || BeaconAgent is null) return;
        var left = MathF.IEEERemainder(Angle - GameObject.Rotation, 360);
        GameObject.Rotation += left * (1 - MathF.Pow(1 - RotationalDamping, GameObject.DeltaTime * FramesPerSecond));
        if (FindPlace() is not { } place) return;
        GameObject.Position = PositionMode == BeaconCompassPosition.TrackAgent
            ? place
            : Smoothing.Follow(GameObject.Position, place, ref velocity, PositionModeCameraDuration, GameObject.DeltaTime);
    }

    protected override void OnDisabled() => renderer.Visible = false;

    private float Angle
    {
        get
        {
            var way = ToParent(nearest!.GameObject.WorldPosition) - Here;
            return MathF.Atan2(way.Y, way.X) * 180 / MathF.PI - RotationalOffset;
        }
    }

    /// <summary>Whether the child needs it, and to which beacon it points then.</summary>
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

    /// <summary>None where it stays as it is.</summary>
    private Vector2? FindPlace()
    {
        if (PositionMode == BeaconCompassPosition.Static || BeaconAgent is null) return null;
        var here = Here;
        if (PositionMode == BeaconCompassPosition.TrackAgent) return here + PositionModeTrackAgentOffset;
        var way = ToParent(nearest!.GameObject.WorldPosition) - here;
        if (Game.Display.Camera is not { View: var view } || way.Length() <= 1e-5f) return null;
        way = Vector2.Normalize(way);
        var (low, high) = (ToParent(new Vector2(view.Left, view.Top)), ToParent(new Vector2(view.Right, view.Bottom)));
        var room = new SKRect(low.X, low.Y, high.X, high.Y);
        room.Inflate(-PositionModeCameraBorderOffset, -PositionModeCameraBorderOffset);
        // Who stands at the edge or below a button is already there.
        if (!room.Contains(here.X, here.Y)) return Vector2.Clamp(here, new Vector2(room.Left, room.Top), new Vector2(room.Right, room.Bottom));
        var distance = Leave(room, here, way);
        foreach (var obstacle in Obstacles())
        {
            var around = obstacle;
            around.Inflate(PositionModeCameraBorderOffset, PositionModeCameraBorderOffset);
            if (Enter(around, here, way) is { } hit) distance = Math.Min(distance, hit);
        }
        if (PositionMode == BeaconCompassPosition.CameraCenterRadius)
            distance = Math.Min(distance, PositionModeCameraCenterRadius - PositionModeCameraBorderOffset);
        return here + way * distance;
    }

    private Vector2 ToParent(Vector2 place) => GameObject.Parent?.ToLocal(place) ?? place;

    /// <summary>How far it is from a point in a box to its edge.</summary>
    private static float Leave(SKRect box, Vector2 from, Vector2 way) => Math.Min(
        way.X == 0 ? float.PositiveInfinity : ((way.X > 0 ? box.Right : box.Left) - from.X) / way.X,
        way.Y == 0 ? float.PositiveInfinity : ((way.Y > 0 ? box.Bottom : box.Top) - from.Y) / way.Y);

    /// <summary>How far it is from a point outside a box to it, if the way leads there.</summary>
    private static float? Enter(SKRect box, Vector2 from, Vector2 way)
    {
        var distance = Math.Max(
            way.X == 0 ? float.NegativeInfinity : ((way.X > 0 ? box.Left : box.Right) - from.X) / way.X,
            way.Y == 0 ? float.NegativeInfinity : ((way.Y > 0 ? box.Top : box.Bottom) - from.Y) / way.Y);
        if (distance < 0) return null;
        var hit = from + way * distance;
        return hit.X >= box.Left - 0.01f && hit.X <= box.Right + 0.01f && hit.Y >= box.Top - 0.01f && hit.Y <= box.Bottom + 0.01f
            ? distance : null;
    }
}
