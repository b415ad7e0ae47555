using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Galleries;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class WorldMapTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install, AllGalleries.Install);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Map_opens_at_player_and_can_be_dragged_to_its_edges()
    {
        var scene = game.Load(nameof(FirstMap));
        game.Wait(1);
        var (camera, king) = (game.Game.Display.Camera!, scene.Find<BoardPiecePlayer>()!.GameObject);
        var near = camera.Size;
        var markers = scene.All<BoardSpriteRenderer>().Where(marker => marker.GameObject.Name == "Marker").ToArray();
        Assert.NotEmpty(markers);
        Assert.All(markers, marker => Assert.Equal(1, marker.Body.Opacity));
        game.Tap("map");
        game.Wait(1.5);
        game.SavePicture("map-1-open");
        // On the map, a flower marks the next place, so the move markers on cells are hidden.
        Assert.All(markers, marker => Assert.Equal(0, marker.Body.Opacity));
        Assert.Equal(2 * near, camera.Size, 0.01f);
        Assert.True(game.Game.Clock.IsPaused);
        Assert.True(camera.View.Contains(king.WorldPosition.X, king.WorldPosition.Y));

        // The point under the finger moves with it.
        game.RunOnMainThread(() => game.Game.Input.Press(new Vector2(1000, 400)));
        game.RunOnMainThread(() => game.Game.Input.Move(new Vector2(970, 400)));
        var under = camera.ToWorld(new Vector2(970, 400));
        for (var x = 960; x >= 920; x -= 10)
        {
            game.RunOnMainThread(() => game.Game.Input.Move(new Vector2(x, 400)));
            game.Step();
        }
        game.Wait(0.5);
        Assert.InRange(Vector2.Distance(under, camera.ToWorld(new Vector2(920, 400))), 0, 0.1f);
        game.RunOnMainThread(() => game.Game.Input.Release(new Vector2(920, 400)));
        game.Wait(1);
        for (var push = 0; push < 4; push++) game.Drag(new Vector2(1200, 400), new Vector2(100, 400));
        game.Wait(1.5);
        game.SavePicture("map-2-east");
        // Four units of sea surround the cells, and the camera settles two units inside.
        Assert.Equal(30 + 4 - 2, camera.View.Right, 0.05f);

        game.Tap("close map");
        game.Wait(2);
        Assert.False(game.Game.Clock.IsPaused);
        Assert.Equal(near, camera.Size, 0.01f);
        Assert.True(camera.View.Contains(king.WorldPosition.X, king.WorldPosition.Y));
        game.Tap(new Cell(4, 3));
        game.Until(() => Cell.At(king.WorldPosition) == new Cell(4, 3));

        // A tap anywhere closes the map, but not the second half of a double tap.
        var button = game.Game.Input.Find("map")!.Value;
        game.Tap(button);
        game.Tap(button);
        game.Wait(1.5);
        Assert.Equal(2 * near, camera.Size, 0.01f);
        game.Tap(new Vector2(400, 400));
        game.Wait(1.5);
        Assert.Equal(near, camera.Size, 0.01f);
        game.ExpectNoFailures();
    }

    /// <summary>A second finger or the ball of the thumb does not take over the drag.</summary>
    [Fact]
    public void Map_is_dragged_only_by_first_finger()
    {
        var scene = game.Load(nameof(FirstMap));
        game.Wait(1);
        game.Tap("map");
        game.Wait(1.5);
        var camera = game.Game.Display.Camera!;
        Push(1, 800);
        var before = camera.GameObject.WorldPosition;
        Push(2, 300);
        game.Wait(0.5);
        Assert.InRange(Vector2.Distance(before, camera.GameObject.WorldPosition), 0, 0.2f);
        foreach (var finger in new[] { 2, 1 }) game.RunOnMainThread(() => game.Game.Input.Release(new Vector2(10, 10), finger));
        game.Wait(1);
        game.Tap("close map");
        game.Wait(1);
        Assert.False(scene.Services.Get<MapView>().IsOpen);
        game.ExpectNoFailures();

        void Push(int finger, float from)
        {
            game.RunOnMainThread(() => game.Game.Input.Press(new Vector2(from, 400), finger));
            for (var x = 0; x <= 30; x += 10) game.RunOnMainThread(() => game.Game.Input.Move(new Vector2(from - x, 400), finger));
            game.Wait(0.5);
        }
    }

    [Fact]
    public void Map_icons_follow_places_and_are_sorted_by_importance()
    {
        var scene = game.Load(nameof(FirstMap));
        game.Step(2);
        // Among beacons of the same type, the farther one is behind.
        game.RunOnMainThread(() => scene.Add(new GameObject("Far", new MapBeacon(WorldMap.Next)) { Position = new(5, 6) }));
        game.Tap("map");
        game.Wait(1);
        var viewer = scene.Services.Get<MapBeaconViewer>();
        var signs = scene.All<MapBeacon>().OrderBy(beacon => viewer.GetIcon(beacon).GameObject.SiblingIndex).ToArray();
        MapBeaconType[] expected = [WorldMap.Closed, WorldMap.Visited, WorldMap.Next, WorldMap.Next, WorldMap.Here];
        Assert.Equal(expected, signs.Select(sign => sign.BeaconType));
        Assert.Equal("Far", signs[2].GameObject.Name);
        game.RunOnMainThread(() => signs[2].GameObject.Position = new(6, 5));
        game.Step();
        Assert.All(signs, sign =>
        {
            var place = sign.GameObject.WorldPosition + new Vector2(0, sign.BeaconType.Height);
            Assert.InRange(Vector2.Distance(place, viewer.GetIcon(sign).WorldPosition), 0, 0.01f);
        });
        var icon = viewer.GetIcon(signs[2]);
        game.RunOnMainThread(() => signs[2].GameObject.Active = false);
        game.Step();
        Assert.False(icon.IsAlive);
        game.ExpectNoFailures();
    }

    /// <summary>The view is 16 units wide and 9 high. A smaller map is centred.</summary>
    [Theory]
    [InlineData(20, 10, 3, -2, 3, -2)]
    [InlineData(20, 10, 15, 9, 12, 5.5)]
    [InlineData(20, 10, -15, -9, -12, -5.5)]
    [InlineData(2, 2, 0, 0, 0, 0)]
    [InlineData(20, 2, 100, -100, 12, 0)]
    public void MapCamera_keeps_view_inside_bounds(float halfWidth, float halfHeight, float x, float y, float seenX, float seenY)
    {
        var map = new MapCamera { CameraBounds = new SKRect(-halfWidth, -halfHeight, halfWidth, halfHeight) };
        var still = new MapCamera { CameraBounds = map.CameraBounds, DragX = false, DragY = false };
        var scene = game.Load(nameof(FirstMap));
        game.RunOnMainThread(() =>
        {
            scene.Add(new GameObject("Map", new VirtualCamera(), map));
            scene.Add(new GameObject("Still map", new VirtualCamera(), still) { Position = new(1, 2) });
        });
        Assert.Equal(new Vector2(seenX, seenY), map.ClampInBounds(new(x, y)));
        Assert.Equal(new Vector2(1, 2), still.ClampInBounds(new(x, y)));
    }
}
