using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Lets a ring spread at once wherever a finger comes down on the boards, also while the other side has its turn: I have felt you.
/// </summary>
public sealed class TouchFeedback : Component
{
    private const double Time = 0.4;
    private const float Smallest = 0.35f;

    /// <summary>Over all that stands there, for one would not see it on the ground behind a piece.</summary>
    private const int Order = 40;

    private Board[] boards = [];

    protected override void OnStarted()
    {
        boards = [.. GameObject.Scene.All<Board>(includeInactive: true)];
        foreach (var board in boards) board.CellTouched += Spread;
    }

    protected override void OnDestroyed()
    {
        foreach (var board in boards) board.CellTouched -= Spread;
    }

    private void Spread(BoardTouch touch) => _ = Run(async () =>
    {
        var picture = new Sprite("markers/touch") { Layer = "Gameplay", Order = Order };
        var ring = new GameObject("Ring", picture) { Position = touch.Point, Scale = new Vector2(Smallest) };
        GameObject.Add(ring);
        try
        {
            await Tween(Time, Ease.QuadOut, t =>
            {
                ring.Scale = new Vector2(Smallest + (1 - Smallest) * t);
                picture.Opacity = 1 - t * t * t;
            });
        }
        finally
        {
            ring.Destroy();
        }
    });
}
