using System.Numerics;

namespace Pawnhollow.Shelf;

public static class Stretching
{
    /// <summary>Animates the scale with a separate easing curve for each axis, for squash and stretch.</summary>
    public static Task Scale(this GameObject gameObject, float from, float to, double over, Ease easeX, Ease easeY, CancellationToken token = default)
    {
        return gameObject.Play(over, Ease.Linear, t => gameObject.Scale = new Vector2(At(easeX, t), At(easeY, t)), token);

        float At(Ease ease, float t) => t == 1 ? to : Interpolation.Interpolate(from, to, t, 1, ease);
    }
}
