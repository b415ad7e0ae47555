using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Rocks a floating object on the waves.</summary>
/// <param name="tilt">Rotation to each side, in degrees. 0 for large objects, which only drift.</param>
public sealed class Rocking(float tilt = 0) : Component
{
    [Self] private readonly Element boat = null!;

    protected override void Update()
    {
        var time = (float)GameObject.Time;
        if (tilt > 0) GameObject.Rotation = tilt * MathF.Sin(time * 1.6f);
        boat.Shift = new Vector2(10 * MathF.Sin(time * 0.3f), 2 * MathF.Sin(time * 1.6f + 1));
    }
}
