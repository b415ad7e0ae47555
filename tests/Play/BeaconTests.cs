using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>An arrow stands where the way leads, for each child who wants it.</summary>
public sealed class BeaconTests
{
    [Fact]
    public void TheSwitchBringsTheArrowAndIsRemembered()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            child.Begin("9,16");
            child.Game.Wait(1);
            Assert.Empty(Beacons(child).Beacons);
            child.Game.Tap("help");
            child.Game.Wait(1.5);
            child.Game.Save("beacon-1");
            var goal = Marker(child).Goal!.Value;
            Assert.True(child.Scene.Find<BoardTrail>()!.IsDoorstep(goal), $"The arrow stands at {goal}.");
            Assert.Single(Beacons(child).Beacons);
            child.Game.ExpectNoFailures();
        }
        using (var child = new BeachPlayer(folder))
        {
            child.Game.Wait(1);
            Assert.Single(Beacons(child).Beacons);
            child.Game.Tap("help");
            child.Game.Wait(1);
            Assert.Empty(Beacons(child).Beacons);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>The hand comes, and the arrow makes room for it.</summary>
    [Fact]
    public void OnlyOneHelpsAtATime()
    {
        using var child = new BeachPlayer();
        child.Begin("9,16");
        child.Game.Tap("help");
        var hand = child.Scene.Find<HelpingHand>()!;
        var wasPointing = false;
        for (var frame = 0; frame < 60 * 16; frame++)
        {
            child.Game.Step();
            if (hand.IsPointing && wasPointing) Assert.Empty(Beacons(child).Beacons);
            wasPointing = hand.IsPointing;
        }
        child.Game.Until(() => hand.IsPointing);
        child.Game.Wait(0.8);
        child.Game.Save("beacon-hand");
        child.Game.Until(() => !hand.IsPointing);
        child.Game.Wait(0.1);
        Assert.Single(Beacons(child).Beacons);
        child.Game.ExpectNoFailures();
    }

    private static BeaconSystem Beacons(ChapterPlayer child) => child.Scene.Find<BeaconSystem>()!;

    private static WayMarker Marker(ChapterPlayer child) => child.Scene.Find<WayMarker>()!;
}
