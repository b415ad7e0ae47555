namespace Pawnhollow;

/// <summary>
/// Makes the camera jump instead of blend while the screen is covered. Until <see cref="End"/>, it does not follow the piece.
/// </summary>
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

    /// <summary>Restores blending and following, and jumps to the current position of the piece.</summary>
    public void End()
    {
        director.DefaultBlend = blend;
        if (still.IfAlive() is not { } rig) return;
        rig.Follows = true;
        rig.Jump();
    }
}
