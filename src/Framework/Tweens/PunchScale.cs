using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Lets its object swell and ring out, as if it had been struck.</summary>
internal sealed class PunchScale : Component
{
    private Vector2 rest;
    private Routine? ringing;

    /// <summary>A new one begins from the size that the object has when it rests, however far the last one has come.</summary>
    public async Task Strike(float by, double over, int vibrato, float elasticity)
    {
        if (ringing is { IsRunning: true }) ringing.Stop();
        else rest = GameObject.Scale;
        var own = ringing = Run(async () =>
        {
            try
            {
                await GameObject.Play(over, Ease.Linear, t => GameObject.Scale = rest * (1 + by * Swing(t, vibrato, elasticity)), default);
            }
            finally
            {
                if (IsAlive) GameObject.Scale = rest;
            }
        });
        await own.Completed();
    }

    /// <summary>How far it has swung out, from 1 to -1: so many times there and back, and ever less.</summary>
    private static float Swing(float t, int vibrato, float elasticity)
    {
        var wave = (1 - t) * MathF.Sin(t * vibrato * 2 * MathF.PI);
        return wave < 0 ? wave * elasticity : wave;
    }
}
