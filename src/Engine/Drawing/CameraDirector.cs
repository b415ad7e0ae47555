using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>
/// Moves the camera of its object to the <see cref="RigCamera"/> with the highest priority, with a smooth transition from one to the next.
/// </summary>
public sealed class CameraDirector : Component
{
    /// <summary>When a transition interrupts a moving view, the old movement fades out over about this many seconds.</summary>
    private const float SlowDownTime = 0.2f;

    [Self] private readonly Camera camera = null!;

    // Each vector combines position (X, Y) and size (Z) of the view, because both change together.
    private Vector3 speed;
    private Vector3 start;
    private Vector3 startSpeed;
    private double elapsed;
    private CameraBlend blend;

    /// <summary>The transition for all changes of camera from now on.</summary>
    public CameraBlend DefaultBlend { get; set; } = new(Ease.QuadInOut, 1);

    /// <summary>The active rig camera. During a transition, the one that the view moves to.</summary>
    public RigCamera? Live { get; private set; }

    public bool IsBlending => elapsed < blend.Seconds;

    /// <summary>Moves the camera. Must run last in a frame, after all other objects have moved.</summary>
    internal void Direct()
    {
        var wanted = Choose();
        if (wanted is null)
        {
            Live = null;
            return;
        }
        var before = new Vector3(GameObject.WorldPosition, camera.Size);
        if (wanted != Live)
        {
            // The first camera is active at once, without a transition.
            blend = Live is null ? CameraBlend.Cut : DefaultBlend;
            (start, startSpeed, elapsed) = (before, speed, 0);
            Live = wanted;
        }
        elapsed += Game.Clock.RealDelta;
        var view = new Vector3(wanted.GameObject.WorldPosition, wanted.Size);
        if (IsBlending)
            view = Vector3.Lerp(SlowDown(), view, Interpolation.Interpolate(0, 1, (float)elapsed, (float)blend.Seconds, blend.Ease));
        var hasJumped = !IsBlending && (wanted.HasJumped || elapsed <= Game.Clock.RealDelta);
        if (Game.Clock.RealDelta > 0) speed = hasJumped ? Vector3.Zero : (view - before) / Game.Clock.RealDelta;
        GameObject.WorldPosition = new Vector2(view.X, view.Y);
        camera.Size = view.Z;
    }

    protected override void OnEnabled() => Game.Display.Directors.Add(this);

    protected override void OnDisabled() => Game.Display.Directors.Remove(this);

    /// <summary>Returns where the old view would be now if it had only slowed down.</summary>
    private Vector3 SlowDown() => start + startSpeed * SlowDownTime * (1 - MathF.Exp(-(float)elapsed / SlowDownTime));

    private RigCamera? Choose()
    {
        RigCamera? best = null;
        foreach (var rig in Game.Display.Rigs)
        {
            if (best is null || rig.Priority >= best.Priority) best = rig;
        }
        return best;
    }
}
