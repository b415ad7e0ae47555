using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Scales its object up and lets it swing back to its size; see <see cref="Tweens.Punch"/>.</summary>
internal sealed class PunchScale : Component
{
    private Vector2 restScale;
    private Routine? running;

    /// <summary>Replaces a running effect. The new one starts from the object's size at rest, not from the current one.</summary>
    public async Task Punch(float by, double over, int vibrato, float elasticity)
    {
        if (running is { IsRunning: true }) running.Stop();
        else restScale = GameObject.Scale;
        var routine = running = Run(async () =>
        {
            try
            {
                await GameObject.Play(over, Ease.Linear, t => GameObject.Scale = restScale * (1 + by * GetDeflection(t, vibrato, elasticity)), default);
            }
            finally
            {
                if (IsAlive) GameObject.Scale = restScale;
            }
        });
        await routine.Completed();
    }

    /// <summary>Damped sine wave with <paramref name="vibrato"/> periods, from 1 to -1. The elasticity scales its negative half.</summary>
    private static float GetDeflection(float t, int vibrato, float elasticity)
    {
        var wave = (1 - t) * MathF.Sin(t * vibrato * 2 * MathF.PI);
        return wave < 0 ? wave * elasticity : wave;
    }
}
