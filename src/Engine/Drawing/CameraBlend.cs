namespace Pawnhollow.Engine;

/// <summary>How the view goes from one rig camera to the next.</summary>
public readonly record struct CameraBlend(Ease Ease, double Seconds)
{
    public static readonly CameraBlend Cut = new(Ease.Linear, 0);
}
