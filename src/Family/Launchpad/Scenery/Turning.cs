namespace Pawnhollow.Family;

/// <summary>Turns its object on and on.</summary>
/// <param name="speed">In degrees a second, against the clock.</param>
public sealed class Turning(float speed) : Component
{
    protected override void Update() => GameObject.Rotation = (GameObject.Rotation + speed * GameObject.DeltaTime) % 360;
}
