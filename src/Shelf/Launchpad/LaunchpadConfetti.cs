namespace Pawnhollow.Shelf;

/// <summary>Turns all that has hung below its object from the beginning, each piece at its own pace.</summary>
public sealed class LaunchpadConfetti : Component
{
    /// <summary>In degrees a second; by chance up to twice as much.</summary>
    private const float Speed = 60;

    private GameObject[] pieces = [];

    protected override void OnCreated() => pieces = [.. All(GameObject)];

    protected override void Update()
    {
        foreach (var piece in pieces) piece.Rotation += Game.Random.Float(Speed, 2 * Speed) * GameObject.DeltaTime;
    }

    private static IEnumerable<GameObject> All(GameObject gameObject) => gameObject.Children.SelectMany(child => All(child).Prepend(child));
}
