using System.Numerics;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>The carousel of islands, with deliberate and accidental gestures.</summary>
public sealed class ReelTests : IDisposable
{
    private const float PlaceWidth = 640;

    private readonly FamilyTestDevice device = new();

    public ReelTests()
    {
        device.BeginToPlay();
        device.Game.Load(nameof(Launchpad));
        device.Game.Wait(1);
    }

    private LaunchpadAppReel Reel => device.Game.Game.Scenes.All<LaunchpadAppReel>().Single();

    private Engine.Input Input => device.Game.Game.Input;

    public void Dispose() => device.Dispose();

    /// <summary>Drags by a number of islands within a number of frames, and checks which island ends up in the middle.</summary>
    [Theory]
    [InlineData(0.47f, 40, 0)]
    [InlineData(0.54f, 40, 1)]
    [InlineData(0.05f, 4, 1)]
    [InlineData(-0.05f, 4, -1)]
    [InlineData(1.4f, 60, 1)]
    [InlineData(-1.7f, 60, -2)]
    [InlineData(2.4f, 10, 3)]
    public void LaunchpadAppReel_snaps_to_island_after_drag(float way, int frames, int expected)
    {
        // A drag can be longer than the window is wide, so it takes several moves.
        var from = new Vector2(way > 0 ? 1270 : 10, 620);
        Input.Press(from);
        for (var i = 1; i <= frames; i++)
        {
            Input.Move(from - new Vector2(way * PlaceWidth * i / frames, 0));
            device.Game.Step();
        }
        Input.Release(from - new Vector2(way * PlaceWidth, 0));
        device.Game.Wait(0.5);
        Assert.Equal((expected, (float)expected, true), (Reel.CurrentIndex, Reel.Position, Reel.IsAtRest));
    }

    [Fact]
    public void LaunchpadAppReel_moves_one_island_per_key_or_tap()
    {
        device.Game.Press(Engine.Key.Right);
        device.Game.Press(Engine.Key.Right);
        device.Game.Wait(0.5);
        Assert.Equal(1, Reel.CurrentIndex);
        device.Game.Press(Engine.Key.Left);
        device.Game.Wait(0.5);
        // A tap on the island at the right moves it to the middle. A tap on the middle one leaves it there.
        device.Game.Tap(new Vector2(1240, 330));
        device.Game.Wait(0.5);
        Assert.Equal(1, Reel.CurrentIndex);
        device.Game.Tap(new Vector2(640, 330));
        device.Game.Wait(1.5);
        Assert.Equal((1, 1f, "letterbrook"), (Reel.CurrentIndex, Reel.Alpha, Reel.ClosestApp.Id));
    }

    [Fact]
    public void LaunchpadAppReel_always_settles_on_one_island()
    {
        var random = new Random(LongTests.FirstSeed);
        for (var round = 0; round < (LongTests.IsWanted ? 3000 : 150); round++)
        {
            for (var moment = random.Next(1, 30); moment > 0; moment--)
            {
                var (finger, point) = (random.Next(3), new Vector2(random.Next(-50, 1330), random.Next(140, 400)));
                Action doing = random.Next(12) switch
                {
                    0 or 1 => () => Input.Press(point, finger),
                    2 => () => Input.Release(point, finger),
                    3 => () => Input.Cancel(finger),
                    4 => () => device.Game.Press(random.Next(2) == 0 ? Engine.Key.Left : Engine.Key.Right),
                    5 => () => device.Game.Game.SetFocused(random.Next(2) == 0),
                    _ => () => Input.Move(point, finger),
                };
                doing();
                device.Game.Step(random.Next(1, 12));
                Assert.InRange(Reel.Elements.Count(), 3, 4);
            }
            for (var finger = 0; finger < 3; finger++) Input.Release(new Vector2(random.Next(1280), 300), finger);
            device.Game.Wait(0.5);
            Assert.True(Reel.IsAtRest && Reel.Position == Reel.CurrentIndex, $"In round {round} it stayed at {Reel.Position}.");
        }
        device.Game.Wait(1.2);
        Assert.Equal(1, Reel.Alpha);
        device.Game.ExpectNoFailures();
    }
}
