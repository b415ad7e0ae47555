using System.Numerics;
using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>The reel of islands under fingers that know what they want, and under those that don't.</summary>
public sealed class ReelTests : IDisposable
{
    private const float PlaceWidth = 640;

    private readonly FamilyComputer computer = new();

    public ReelTests()
    {
        computer.BeginToPlay();
        computer.Game.Load(nameof(Launchpad));
        computer.Game.Wait(1);
    }

    private LaunchpadAppReel Reel => computer.Game.Game.Scenes.All<LaunchpadAppReel>().Single();

    private Engine.Input Input => computer.Game.Game.Input;

    public void Dispose() => computer.Dispose();

    /// <summary>A finger goes so far to the left, in islands, in so many frames. Which island is in the middle then?</summary>
    [Theory]
    [InlineData(0.47f, 40, 0)]
    [InlineData(0.54f, 40, 1)]
    [InlineData(0.05f, 4, 1)]
    [InlineData(-0.05f, 4, -1)]
    [InlineData(1.4f, 60, 1)]
    [InlineData(-1.7f, 60, -2)]
    [InlineData(2.4f, 10, 3)]
    public void AFingerBringsTheIslandItMeans(float way, int frames, int expected)
    {
        // A finger can go farther than the window is wide, in several moves.
        var from = new Vector2(way > 0 ? 1270 : 10, 620);
        Input.Press(from);
        for (var i = 1; i <= frames; i++)
        {
            Input.Move(from - new Vector2(way * PlaceWidth * i / frames, 0));
            computer.Game.Step();
        }
        Input.Release(from - new Vector2(way * PlaceWidth, 0));
        computer.Game.Wait(0.5);
        Assert.Equal((expected, (float)expected, true), (Reel.CurrentIndex, Reel.Position, Reel.IsAtRest));
    }

    [Fact]
    public void KeysAndTouchesBringOneIslandAtATime()
    {
        computer.Game.Press(Engine.Key.Right);
        computer.Game.Press(Engine.Key.Right);
        computer.Game.Wait(0.5);
        Assert.Equal(1, Reel.CurrentIndex);
        computer.Game.Press(Engine.Key.Left);
        computer.Game.Wait(0.5);
        // The island at the right side comes, and a touch on the one in the middle leaves it there.
        computer.Game.Tap(new Vector2(1240, 330));
        computer.Game.Wait(0.5);
        Assert.Equal(1, Reel.CurrentIndex);
        computer.Game.Tap(new Vector2(640, 330));
        computer.Game.Wait(1.5);
        Assert.Equal((1, 1f, "letterbrook"), (Reel.CurrentIndex, Reel.Alpha, Reel.ClosestApp.Id));
    }

    [Fact]
    public void WhateverFingersDoItComesToRestOnOneIsland()
    {
        var random = new Random(LongRun.FirstSeed);
        for (var round = 0; round < (LongRun.IsWanted ? 3000 : 150); round++)
        {
            for (var moment = random.Next(1, 30); moment > 0; moment--)
            {
                var (finger, point) = (random.Next(3), new Vector2(random.Next(-50, 1330), random.Next(140, 400)));
                Action doing = random.Next(12) switch
                {
                    0 or 1 => () => Input.Press(point, finger),
                    2 => () => Input.Release(point, finger),
                    3 => () => Input.Cancel(finger),
                    4 => () => computer.Game.Press(random.Next(2) == 0 ? Engine.Key.Left : Engine.Key.Right),
                    5 => () => computer.Game.Game.SetFocused(random.Next(2) == 0),
                    _ => () => Input.Move(point, finger),
                };
                doing();
                computer.Game.Step(random.Next(1, 12));
                Assert.InRange(Reel.Elements.Count(), 3, 4);
            }
            for (var finger = 0; finger < 3; finger++) Input.Release(new Vector2(random.Next(1280), 300), finger);
            computer.Game.Wait(0.5);
            Assert.True(Reel.IsAtRest && Reel.Position == Reel.CurrentIndex, $"In round {round} it stayed at {Reel.Position}.");
        }
        computer.Game.Wait(1.2);
        Assert.Equal(1, Reel.Alpha);
        computer.Game.ExpectNoFailures();
    }
}
