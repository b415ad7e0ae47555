using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Scrolls the pattern on its object, such as a stream or clouds.</summary>
public sealed class OffsetMat : Component
{
    [Self] private readonly Pattern pattern = null!;

    /// <summary>Horizontal speed, in picture widths per second.</summary>
    public float ScrollSpeedX { get; init; } = 1;

    /// <summary>Vertical speed, in picture heights per second.</summary>
    public float ScrollSpeedY { get; init; } = 1;

    protected override void Update() => pattern.Offset = new Vector2(ScrollSpeedX, ScrollSpeedY) * (float)Game.Clock.Time;
}
