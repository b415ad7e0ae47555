using System.Numerics;

namespace Pawnhollow;

/// <summary>Makes a marker pulse while it is shown, as an invitation to tap it.</summary>
public sealed class BattleSelectorView : Component
{
    private const double HalfPulse = 0.6;

    /// <summary>Minimum scale. The marker stays visible around the feet of the piece on it.</summary>
    private const float Smallest = 0.8f;

    private const float Largest = 1.15f;

    [Self] private BoardSpriteRenderer marker = null!;

    protected override void OnEnabled() => _ = Run(Pulse);

    private async Task Pulse()
    {
        while (true)
        {
            await Tween(HalfPulse, Ease.QuadOut, t => SetSize(t));
            await Tween(HalfPulse, Ease.QuadIn, t => SetSize(1 - t));
        }
    }

    private void SetSize(float t) => marker.Body.GameObject.Scale = new Vector2(Smallest + (Largest - Smallest) * t);
}
