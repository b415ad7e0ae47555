/*
 * Tweens the target's scale up and down in an endless routine that starts on enabling and stops on
 * disabling.
 */
using System.Numerics;

namespace Pawnhollow;

/// <summary>Makes an object pulse while this component is enabled.</summary>
public sealed class BlinkSprite : Component
{
    private const float Smallest = 0.5f;
    private const float Largest = 1.2f;
    private const double HalfBeat = 0.25;

    public GameObject? ToBlink { get; set; }

    protected override void OnEnabled() => _ = Run(Blink);

    /// <summary>
    /// Nothing resets the scale, so the object keeps the last one set.
    /// </summary>
    protected override void OnDisabled() => StopRoutines();

    private async Task Blink()
    {
        while (true)
        {
            await Scale(Smallest, Largest, Ease.QuadOut);
            await Scale(Largest, Smallest, Ease.QuadIn);
        }
    }

    private async Task Scale(float from, float to, Ease ease) => await Tween(HalfBeat, ease, t =>
    {
        // Looked up at each step, since the target may be unset, replaced or destroyed meanwhile.
        // Growing, t = 0.5 gives 0.85.
        if (ToBlink.IfAlive() is { } gameObject) gameObject.Scale = new Vector2(from + (to - from) * t);
    });
}
