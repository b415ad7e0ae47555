namespace Pawnhollow.Engine;

/// <summary>Rides along a path and takes its object with it. At the end of an open path it goes back to the start.</summary>
public sealed class DollyCart : Component
{
    public DollyPath? Path { get; set; }

    /// <summary>How far it has come, in units of the world.</summary>
    public float Position { get; set; }

    /// <summary>Units of the world in a second.</summary>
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
