using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Brings the camera of its object to the rig camera that matters most, and softly from one to the next.</summary>
public sealed class CameraDirector : Component
{
    [Self] private readonly Camera camera = null!;
    private Vector2 startPosition;
    private float startSize;
    private double elapsed;
    private CameraBlend blend;

    /// <summary>For every change of camera that begins from now on.</summary>
    public CameraBlend DefaultBlend { get; set; } = new(Ease.SineInOut, 1);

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
        if (wanted != Live)
        {
            // The first one is there from the start.
            blend = Live is null ? CameraBlend.Cut : DefaultBlend;
            (startPosition, startSize, elapsed) = (Thing.WorldPosition, camera.Size, 0);
            Live = wanted;
        }
        else
        {
            elapsed += Game.Clock.Delta;
        }
        var way = IsBlending ? Interpolation.Interpolate(0, 1, (float)elapsed, (float)blend.Seconds, blend.Ease) : 1;
        Thing.WorldPosition = Vector2.Lerp(startPosition, wanted.Thing.WorldPosition, way);
        camera.Size = float.Lerp(startSize, wanted.Size, way);
    }

    protected override void SwitchedOn() => Game.Display.Directors.Add(this);

    protected override void SwitchedOff() => Game.Display.Directors.Remove(this);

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
