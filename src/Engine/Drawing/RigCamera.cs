using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A virtual camera. The <see cref="CameraDirector"/> selects one of those that are enabled, and moves the real camera there.
/// </summary>
public sealed class RigCamera : Component
{
    /// <summary>Maximum acceleration, in world units per second squared.</summary>
    private const float MaxAcceleration = 50;

    /// <summary>Approximate delay behind the target, in seconds.</summary>
    private const float Smoothness = 0.3f;

    private Vector2 velocity;
    private bool mustJump = true;

    /// <summary>The camera with the highest priority is active; among equal ones, the one that was enabled last.</summary>
    public int Priority { get; set; } = 10;

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get; set; } = Units.ReferenceSize.Y / Units.PixelsPerUnit / 2;

    /// <summary>The object that it follows, if <see cref="Follows"/> is set.</summary>
    public GameObject? Target { get; set; }

    /// <summary>Whether its object moves with the target. Otherwise it stays where it is.</summary>
    public bool Follows { get; set; }

    /// <summary>The destination of the target. The camera moves there directly, so that it has arrived when the target does.</summary>
    public Vector2? Goal { get; set; }

    /// <summary>How far the target may move from the centre before the camera follows, in world units.</summary>
    public Vector2 Slack { get; set; }

    /// <summary>
    /// The part of the world that may be in view while the camera follows; <c>Top</c> is the lower edge, because y points upwards. Limits
    /// that are smaller than the view are shown in its centre.
    /// </summary>
    public SKRect? Limits { get; set; }

    /// <summary>Where the camera would stop if the target stayed where it is.</summary>
    public Vector2 Aim => Target.IfAlive() is { } target ? FindAim(target) : GameObject.WorldPosition;

    /// <summary>Whether the last update moved it to its target at once.</summary>
    internal bool HasJumped { get; private set; }

    /// <summary>Makes the next update move it to its target at once.</summary>
    public void Jump() => mustJump = true;

    /// <summary>
    /// Returns the part of the world that the camera would show from a position; <c>Top</c> is the lower edge, because y points upwards.
    /// </summary>
    public SKRect ViewFrom(Vector2 place)
    {
        var half = new Vector2(Size * Game.Display.Size.Width / Game.Display.Size.Height, Size);
        return new SKRect(place.X - half.X, place.Y - half.Y, place.X + half.X, place.Y + half.Y);
    }

    internal void Move()
    {
        HasJumped = false;
        if (!Follows || Target.IfAlive() is not { } target) return;
        var aim = FindAim(target);
        if (mustJump) (GameObject.WorldPosition, velocity) = (aim, Vector2.Zero);
        else GameObject.WorldPosition = MoveTowards(aim, (float)Game.Clock.RealDelta);
        (HasJumped, mustJump) = (mustJump, false);
    }

    protected override void OnEnabled()
    {
        mustJump = true;
        Game.Display.Rigs.Add(this);
    }

    protected override void OnDisabled() => Game.Display.Rigs.Remove(this);

    /// <summary>
    /// Returns the next position on the way to the aim. Limits the acceleration, so that a long movement starts smoothly too.
    /// </summary>
    private Vector2 MoveTowards(Vector2 aim, float seconds)
    {
        var before = velocity;
        var next = Smoothing.Follow(GameObject.WorldPosition, aim, ref velocity, Smoothness, seconds);
        var change = velocity - before;
        var most = MaxAcceleration * seconds;
        if (velocity.LengthSquared() <= before.LengthSquared() || change.Length() <= most) return next;
        velocity = before + change * (most / change.Length());
        return GameObject.WorldPosition + velocity * seconds;
    }

    private Vector2 FindAim(GameObject target)
    {
        var wanted = Goal ?? target.WorldPosition;
        return Confine(mustJump ? wanted : Vector2.Clamp(GameObject.WorldPosition, wanted - Slack, wanted + Slack));
    }

    private Vector2 Confine(Vector2 aim)
    {
        if (Limits is not { } limits) return aim;
        var view = ViewFrom(default);
        return new Vector2(
            ClampOrCentre(aim.X, limits.Left - view.Left, limits.Right - view.Right),
            ClampOrCentre(aim.Y, limits.Top - view.Top, limits.Bottom - view.Bottom));
    }

    private static float ClampOrCentre(float value, float low, float high) => low > high ? (low + high) / 2 : Math.Clamp(value, low, high);
}
