using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// A solid obstacle, such as a rock or a wall. When the player tries to pass, it is squeezed for a moment, with a knocking sound.
/// </summary>
public sealed class SolidObstacle : Component, IBarrier
{
    public bool IsClosed => true;

    public void Refuse()
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "knock");
        if (GameObject.Child("Body") is { } body) _ = Run(async () => await Tween(0.25, t => Press(body, MathF.Sin(t * MathF.PI))));
    }

    private static void Press(GameObject body, float depth) => body.Scale = new Vector2(1 + 0.03f * depth, 1 - 0.06f * depth);
}
