using Pawnhollow.Framework;

namespace Pawnhollow.Benchmarks;

/// <summary>Cost of running tweens.</summary>
public static class FrameworkBenchmarks
{
    private const int Count = 500;

    [Measured("500 tweens, a frame", 0.2)]
    public static double Tweens()
    {
        using var empty = new BenchmarkGame();
        using var game = Crowd();
        return game.FrameTime() - empty.FrameTime();
    }

    [Measured("500 tweens, memory taken by a frame", 0, "bytes")]
    public static double TweenBytes()
    {
        using var game = Crowd();
        return game.FrameBytes();
    }

    /// <summary>Sprites that move, grow, turn and fade, each in its own routine. The tweens last longer than any measurement.</summary>
    private static BenchmarkGame Crowd()
    {
        var game = new BenchmarkGame();
        game.Game.InMainThread(() =>
        {
            for (var i = 0; i < Count; i++)
            {
                var (kind, sprite) = (i % 4, new Sprite());
                game.Game.Scenes.PersistentScene.Add(new GameObject("Coin", sprite));
                _ = sprite.Run(() => kind switch
                {
                    0 => sprite.Move(new(10, 10), 1000, Ease.QuadInOut),
                    1 => sprite.Scale(3, 1000, Ease.BackOut),
                    2 => sprite.Rotate(360, 1000),
                    _ => sprite.Fade(0, 1000, Ease.SineIn),
                });
            }
        });
        return game;
    }
}
