using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Makes an item hop now and then, to show that it can be picked up. Otherwise a coin looks like a part of the crown in front of it, or of
/// a price beside it.
/// </summary>
public sealed class PickupHopAnimation(GameObject body) : Component
{
    private const double Pause = 2.6;
    private const double Time = 0.7;
    private const float Height = 0.16f;

    protected override void OnEnabled() => _ = Run(async () =>
    {
        var (place, rest) = (Cell.At(GameObject.WorldPosition), body.Position);
        // The start depends on the cell, so that neighbours don't hop together.
        await Seconds(Pause * (MathF.Abs(place.X * 0.37f + place.Y * 0.61f) % 1));
        while (true)
        {
            // Two hops, the second one lower.
            await Tween(Time, t => body.Position = rest + new Vector2(0, Height * (1 - t) * MathF.Abs(MathF.Sin(t * 2 * MathF.PI))));
            await Seconds(Pause / Game.Clock.Ambient.Speed);
        }
    });
}
