using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Animates a flag in the wind. The frequencies don't match, so that the movement does not visibly repeat.</summary>
public sealed class Fluttering : Component
{
    protected override void Update()
    {
        var time = (float)GameObject.Time;
        GameObject.Scale = new Vector2(0.9f + 0.1f * MathF.Sin(time * 5), 1);
        GameObject.Rotation = 5 * MathF.Sin(time * 3.1f) + 2 * MathF.Sin(time * 7.3f);
    }
}
