namespace Pawnhollow.Engine;

/// <summary>The transition from one <see cref="RigCamera"/> to the next.</summary>
public readonly record struct CameraBlend(Ease Ease, double Seconds)
{
    public static readonly CameraBlend Cut = new(Ease.Linear, 0);
}
