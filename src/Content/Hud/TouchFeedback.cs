using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Confirms each touch on the boards at once with a spreading ring, also during the opponent's turn.</summary>
public sealed class TouchFeedback : Component
{
    private const double Duration = 0.4;
    private const float StartScale = 0.35f;

    /// <summary>Drawing order above the pieces, because a piece would hide a ring on the ground behind it.</summary>
    private const int Order = 40;

    private Board[] boards = [];

    protected override void OnStarted()
    {
        boards = [.. GameObject.Scene.All<Board>(includeInactive: true)];
        foreach (var board in boards) board.CellTouched += ShowRing;
    }

    protected override void OnDestroyed()
    {
        foreach (var board in boards) board.CellTouched -= ShowRing;
    }

    private void ShowRing(BoardTouch touch) => _ = Run(async () =>
    {
        var picture = new Sprite("markers/touch") { Layer = "Gameplay", Order = Order };
        var ring = new GameObject("Ring", picture) { Position = touch.Point, Scale = new Vector2(StartScale) };
        GameObject.Add(ring);
        try
        {
            await Tween(Duration, Ease.QuadOut, t =>
            {
                ring.Scale = new Vector2(StartScale + (1 - StartScale) * t);
                picture.Opacity = 1 - t * t * t;
            });
        }
        finally
        {
            ring.Destroy();
        }
    });
}
