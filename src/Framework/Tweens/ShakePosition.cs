using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>Shakes its object around its position at rest; see <see cref="Tweens.Shake(GameObject, double, float, bool, CancellationToken)"/>.</summary>
internal sealed class ShakePosition : Component
{
    private Vector2 restPosition;
    private int runningShakes;

    /// <summary>
    /// Shakes the object, even if the calling routine ends at once. During another shake it uses the same rest position, not the current
    /// one, so that the object never drifts.
    /// </summary>
    public async Task Shake(double over, float magnitude, bool comesBack, CancellationToken token)
    {
        var isReal = IsInRealTime;
        await Run(async () =>
        {
            if (runningShakes++ == 0) restPosition = GameObject.WorldPosition;
            var random = Game.Random;
            try
            {
                await GameObject.Play(over, Ease.Linear, _ => GameObject.WorldPosition = restPosition
                    + new Vector2(random.Float(-magnitude, magnitude), random.Float(-magnitude, magnitude)), token, isReal);
            }
            finally
            {
                runningShakes--;
                if (comesBack && IsAlive) GameObject.WorldPosition = restPosition;
            }
        }).Completed();
        token.ThrowIfCancellationRequested();
    }
}
