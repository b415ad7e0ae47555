namespace Pawnhollow;

/// <summary>Keeps the view from gliding while the screen is covered: as long as it lasts, the view stands still or jumps.</summary>
internal sealed class CameraCut
{
    private readonly CameraDirector director;
    private readonly CameraBlend blend;
    private readonly RigCamera? still;

    public CameraCut(CameraDirector director)
    {
        this.director = director;
        blend = director.DefaultBlend;
        director.DefaultBlend = CameraBlend.Cut;
        if (director.Live is not { Follows: true } live) return;
        still = live;
        live.Follows = false;
    }

    /// <summary>The piece that is followed is seen at once where it is now.</summary>
    public void End()
    {
        director.DefaultBlend = blend;
        if (still.IfAlive() is not { } rig) return;
        rig.Follows = true;
        rig.Jump();
    }
}
