using System.Numerics;

namespace Pawnhollow.Shell;

/// <summary>Rocks a boat on the waves.</summary>
public sealed class Rocking : Component
{
    [Self] private readonly Element boat = null!;

    protected override void Step()
    {
        var time = (float)(Thing.InRealTime ? Game.Clock.RealTime : Game.Clock.Time);
        Thing.Turn = 4 * MathF.Sin(time * 1.6f);
        boat.Shift = new Vector2(10 * MathF.Sin(time * 0.3f), 2 * MathF.Sin(time * 1.6f + 1));
    }
}
