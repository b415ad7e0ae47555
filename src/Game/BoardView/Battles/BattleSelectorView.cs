using System.Numerics;

namespace Pawnhollow;

/// <summary>Lets a marker breathe while it is shown, so that the child sees: tap here.</summary>
public sealed class BattleSelectorView : Component
{
    private const double HalfBreath = 0.6;

    /// <summary>How small the picture gets. The feet that stand on it never hide it.</summary>
    private const float Smallest = 0.8f;

    private const float Largest = 1.15f;

    [Self] private BoardSpriteRenderer marker = null!;

    protected override void OnEnabled() => _ = Run(Breathe);

    private async Task Breathe()
    {
        while (true)
        {
            await Tween(HalfBreath, Ease.QuadOut, t => SetSize(t));
            await Tween(HalfBreath, Ease.QuadIn, t => SetSize(1 - t));
        }
    }

    private void SetSize(float t) => marker.Body.GameObject.Scale = new Vector2(Smallest + (Largest - Smallest) * t);
}
