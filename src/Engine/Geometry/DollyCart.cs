namespace Pawnhollow.Engine;

/// <summary>Moves its object along a path at constant speed. At the end it begins again at the start.</summary>
public sealed class DollyCart : Component
{
    public DollyPath? Path { get; set; }

    /// <summary>Distance from the start of the path, in world units.</summary>
    public float Position { get; set; }

    /// <summary>World units per second.</summary>
    public float Speed { get; set; } = 1;

    public bool Running { get; set; } = true;

    protected override void Update()
    {
        if (!Running || Path is null) return;
        Position += Speed * GameObject.DeltaTime;
        if (Position > Path.Length) Position = 0;
        var point = Path.At(Position);
        GameObject.WorldPosition = new(point.X, point.Y);
    }
}
