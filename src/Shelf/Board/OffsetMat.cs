using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Lets the pattern on its object run past, such as a stream or clouds.</summary>
public sealed class OffsetMat : Component
{
    [Self] private readonly Pattern pattern = null!;

    /// <summary>Widths of the picture in a second.</summary>
    public float ScrollSpeedX { get; init; } = 1;

    /// <summary>Heights of the picture in a second.</summary>
    public float ScrollSpeedY { get; init; } = 1;

    protected override void Update() => pattern.Offset = new Vector2(ScrollSpeedX, ScrollSpeedY) * (float)Game.Clock.Time;
}
