using System.Numerics;

namespace Pawnhollow.Family;

/// <summary>Moves a flag in the wind, which never blows twice the same way.</summary>
public sealed class Fluttering : Component
{
    protected override void Update()
    {
        var time = (float)GameObject.Time;
        GameObject.Scale = new Vector2(0.9f + 0.1f * MathF.Sin(time * 5), 1);
        GameObject.Rotation = 5 * MathF.Sin(time * 3.1f) + 2 * MathF.Sin(time * 7.3f);
    }
}
