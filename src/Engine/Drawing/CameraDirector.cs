using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Brings the camera of its object to the rig camera that matters most, and softly from one to the next.</summary>
public sealed class CameraDirector : Component
{
    /// <summary>About how many seconds a view that was moving runs on, after it has set off to another place.</summary>
    private const float RunOut = 0.2f;

    [Self] private readonly Camera camera = null!;

    // Place and size together, since both change at once.
    private Vector3 speed;
    private Vector3 start;
    private Vector3 startSpeed;
    private double elapsed;
    private CameraBlend blend;

    /// <summary>For every change of camera that begins from now on.</summary>
    public CameraBlend DefaultBlend { get; set; } = new(Ease.QuadInOut, 1);

    /// <summary>The rig camera that is on the screen, or on its way there.</summary>
    public RigCamera? Live { get; private set; }

    public bool IsBlending => elapsed < blend.Seconds;

    /// <summary>The last movement of a frame, when everybody else stands where he will be seen.</summary>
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
            // The first one is there from the start.
            blend = Live is null ? CameraBlend.Cut : DefaultBlend;
            (start, startSpeed, elapsed) = (before, speed, 0);
            Live = wanted;
        }
        elapsed += Game.Clock.RealDelta;
        var view = new Vector3(wanted.GameObject.WorldPosition, wanted.Size);
        if (IsBlending)
            view = Vector3.Lerp(RunOn(), view, Interpolation.Interpolate(0, 1, (float)elapsed, (float)blend.Seconds, blend.Ease));
        var hasJumped = !IsBlending && (wanted.HasJumped || elapsed <= Game.Clock.RealDelta);
        if (Game.Clock.RealDelta > 0) speed = hasJumped ? Vector3.Zero : (view - before) / Game.Clock.RealDelta;
        GameObject.WorldPosition = new Vector2(view.X, view.Y);
        camera.Size = view.Z;
    }

    protected override void OnEnabled() => Game.Display.Directors.Add(this);

    protected override void OnDisabled() => Game.Display.Directors.Remove(this);

    /// <summary>Where the view would be if it had only slowed down.</summary>
    private Vector3 RunOn() => start + startSpeed * RunOut * (1 - MathF.Exp(-(float)elapsed / RunOut));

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
