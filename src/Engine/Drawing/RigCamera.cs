using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A place from which the world can be seen. The <see cref="CameraDirector"/> chooses among those that are switched on and
/// brings the real camera there.
/// </summary>
public sealed class RigCamera : Component
{
    /// <summary>By so much it may get faster in a second, in units of the world.</summary>
    private const float SoftStart = 50;

    private Vector2 velocity;
    private bool mustJump = true;

    /// <summary>The highest wins; of equal ones the one switched on last.</summary>
    public int Priority { get; set; } = 10;

    /// <summary>Half the height of what it sees, in units of the world.</summary>
    public float Size { get; set; } = Units.ReferenceSize.Y / Units.PixelsPerUnit / 2;

    /// <summary>Whom it looks at while it <see cref="Follows"/>.</summary>
    public GameObject? Target { get; set; }

    /// <summary>Whether its object goes where its target is; otherwise it stays where it was put.</summary>
    public bool Follows { get; set; }

    /// <summary>Where its target is going. It looks there already, so that it has arrived when the target does.</summary>
    public Vector2? Goal { get; set; }

    /// <summary>Where it looks, seen from its target.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>How far its target may go from the middle before it goes along, in units of the world.</summary>
    public Vector2 Slack { get; set; }

    /// <summary>
    /// What it may show of the world while it follows; the top is the smaller number. Where this is smaller than the window, it lies in
    /// the middle.
    /// </summary>
    public SKRect? Limits { get; set; }

    /// <summary>About how many seconds it stays behind its target.</summary>
    public float Smoothness { get; set; } = 0.3f;

    /// <summary>Where it would come to rest if its target stayed where it is.</summary>
    public Vector2 Aim => Target.IfAlive() is { } target ? FindAim(target) : GameObject.WorldPosition;

    /// <summary>Whether its last step brought it to its target at once.</summary>
    internal bool HasJumped { get; private set; }

    /// <summary>The next step brings it to its target at once.</summary>
    public void Jump() => mustJump = true;

    /// <summary>What it sees of the world from a place; the top is the smaller number.</summary>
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
        else GameObject.WorldPosition = Glide(aim, (float)Game.Clock.RealDelta);
        (HasJumped, mustJump) = (mustJump, false);
    }

    protected override void OnEnabled()
    {
        mustJump = true;
        Game.Display.Rigs.Add(this);
    }

    protected override void OnDisabled() => Game.Display.Rigs.Remove(this);

    /// <summary>A step towards there. Also a long way begins softly.</summary>
    private Vector2 Glide(Vector2 aim, float seconds)
    {
        var before = velocity;
        var next = Smoothing.Follow(GameObject.WorldPosition, aim, ref velocity, Smoothness, seconds);
        var change = velocity - before;
        var most = SoftStart * seconds;
        if (velocity.LengthSquared() <= before.LengthSquared() || change.Length() <= most) return next;
        velocity = before + change * (most / change.Length());
        return GameObject.WorldPosition + velocity * seconds;
    }

    private Vector2 FindAim(GameObject target)
    {
        var wanted = (Goal ?? target.WorldPosition) + Offset;
        return Confine(mustJump ? wanted : Vector2.Clamp(GameObject.WorldPosition, wanted - Slack, wanted + Slack));
    }

    private Vector2 Confine(Vector2 aim)
    {
        if (Limits is not { } limits) return aim;
        var view = ViewFrom(default);
        return new Vector2(
            Between(aim.X, limits.Left - view.Left, limits.Right - view.Right),
            Between(aim.Y, limits.Top - view.Top, limits.Bottom - view.Bottom));
    }

    private static float Between(float value, float low, float high) => low > high ? (low + high) / 2 : Math.Clamp(value, low, high);
}
