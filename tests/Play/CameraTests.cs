using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The camera goes along with the child's piece.</summary>
public sealed class CameraTests
{
    /// <summary>It never jumps, never goes back, and is at the same place at the same time whatever the device can do.</summary>
    [Fact]
    public void The_camera_follows_without_a_jerk_at_30_and_60_frames()
    {
        var (slow, fast) = (Follow(30), Follow(60));
        for (var i = 0; i < slow.Length; i++) Assert.InRange(Math.Abs(slow[i] - fast[2 * i]), 0, 0.15);
        Check(slow, 30);
        Check(fast, 60);
    }

    private static void Check(double[] places, int frames)
    {
        Assert.InRange(places[^1] - places[0], 2.5, 4);
        var speeds = places.Zip(places.Skip(1), (from, to) => (to - from) * frames).ToArray();
        Assert.All(speeds, speed => Assert.InRange(speed, -0.01, 6));
        Assert.All(speeds.Zip(speeds.Skip(1), (before, after) => Math.Abs(after - before) * frames), change => Assert.InRange(change, 0, 45));
    }

    private static double[] Follow(int frames)
    {
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load(nameof(FirstMap));
        game.Step(frames, 1.0 / frames);
        var king = scene.Find<BoardPiecePlayer>()!;
        game.Do(() => scene.Find<Board>()!.Controller!.Switcher.SwitchPiece("r"));
        game.Step(frames / 2, 1.0 / frames);
        game.Do(() => scene.Find<Board>()!.Touch(new Cell(12, 3).Centre));
        var places = new double[3 * frames];
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = game.Game.Display.Camera!.Thing.WorldPosition.X;
            game.Step(1, 1.0 / frames);
        }
        Assert.Equal(new Cell(12, 3), king.BoardPiece.Cell);
        return places;
    }
}
