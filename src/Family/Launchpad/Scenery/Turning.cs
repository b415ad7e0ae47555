namespace Pawnhollow.Family;

/// <summary>Rotates its object continuously.</summary>
/// <param name="speed">In degrees per second, counter-clockwise.</param>
public sealed class Turning(float speed) : Component
{
    protected override void Update() => GameObject.Rotation = (GameObject.Rotation + speed * GameObject.DeltaTime) % 360;
}
