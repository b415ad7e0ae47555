namespace Pawnhollow.Family;

/// <summary>Turns its object on and on.</summary>
/// <param name="speed">In degrees a second, against the clock.</param>
public sealed class Turning(float speed) : Component
{
    protected override void Update() => Thing.Rotation = (Thing.Rotation + speed * Thing.DeltaTime) % 360;
}
