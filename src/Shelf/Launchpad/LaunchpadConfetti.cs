namespace Pawnhollow.Shelf;

/// <summary>Rotates all descendants that its object had at creation, at random speeds.</summary>
public sealed class LaunchpadConfetti : Component
{
    /// <summary>Minimum speed in degrees per second; the maximum is twice as much.</summary>
    private const float Speed = 60;

    private GameObject[] pieces = [];

    protected override void OnCreated() => pieces = [.. All(GameObject)];

    protected override void Update()
    {
        foreach (var piece in pieces) piece.Rotation += Game.Random.Float(Speed, 2 * Speed) * GameObject.DeltaTime;
    }

    private static IEnumerable<GameObject> All(GameObject gameObject) => gameObject.Children.SelectMany(child => All(child).Prepend(child));
}
