using System.Numerics;

namespace Pawnhollow.Tests;

public sealed class CameraTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly Camera camera = new();
    private readonly CameraDirector director = new() { DefaultBlend = new CameraBlend(Ease.Linear, 1) };

    public CameraTests() => game.Add(new GameObject("Camera", camera, director));

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(333, 777)]
    public void Camera_converts_world_point_to_screen_and_back(int width, int height)
    {
        game.Game.Display.Resize(width, height);
        camera.GameObject.Position = new(3, -2);
        camera.Size = 2;
        Assert.Equal(new Vector2(width / 2f, height / 2f), camera.ToScreen(new(3, -2)), Near(1));
        Assert.Equal(new Vector2(width / 2f, 0), camera.ToScreen(new(3, 0)), Near(1));
        Assert.Equal(new Vector2(1.5f, 0.25f), camera.ToWorld(camera.ToScreen(new(1.5f, 0.25f))), Near(0.001f));
    }

    [Fact]
    public void CameraDirector_blends_to_rig_with_highest_priority()
    {
        var near = Rig(0, 2, 10);
        game.Step();
        Assert.Equal((0, 2), (camera.GameObject.Position.X, camera.Size));
        var far = Rig(10, 4, 11);
        game.Step();
        game.Wait(0.5);
        Assert.Equal(far, director.Live);
        Assert.True(director.IsBlending);
        Assert.Equal(5, camera.GameObject.Position.X, 0.2f);
        Assert.Equal(3, camera.Size, 0.05f);
        game.Wait(0.6);
        Assert.Equal((10, 4), (camera.GameObject.Position.X, camera.Size));
        director.DefaultBlend = CameraBlend.Cut;
        game.RunOnMainThread(() => far.Enabled = false);
        game.Step();
        Assert.Equal((near, 0f), (director.Live, camera.GameObject.Position.X));
        var last = Rig(-3, 2, 10);
        game.Step();
        Assert.Equal(last, director.Live);
    }

    [Fact]
    public void Following_rig_starts_at_target_then_moves_smoothly()
    {
        var king = game.Add(new GameObject("King"));
        king.Position = new(4, 1);
        var rig = Rig(0, 2, 10);
        (rig.Follows, rig.Target) = (true, king);
        game.Step();
        Assert.Equal(new Vector2(4, 1), camera.GameObject.Position);
        king.Position = new(8, 1);
        game.Step();
        Assert.InRange(camera.GameObject.Position.X, 4.001f, 5);
        game.Wait(3);
        Assert.Equal(new Vector2(8, 1), camera.GameObject.Position, Near(0.001f));
        game.RunOnMainThread(king.Destroy);
        game.Step();
        Assert.Equal(8, camera.GameObject.Position.X, 0.001f);
    }

    [Fact]
    public void Smoothing_Follow_is_independent_of_frame_length()
    {
        var (quick, slow) = (0f, 0f);
        var (quickSpeed, slowSpeed) = (5f, 5f);
        for (var i = 0; i < 60; i++) quick = Smoothing.Follow(quick, 10, ref quickSpeed, 0.5f, 1 / 60f);
        for (var i = 0; i < 10; i++) slow = Smoothing.Follow(slow, 10, ref slowSpeed, 0.5f, 0.1f);
        Assert.Equal(quick, slow, 0.001f);
        Assert.InRange(quick, 8, 10);
    }

    [Fact]
    public void InViewChanged_is_raised_once_per_change_after_rendering()
    {
        var heard = new List<string>();
        var sprite = game.Add(new Sprite("tests/squares#red"));
        var hidden = game.Add(new Sprite("tests/squares#red"));
        hidden.GameObject.Position = new(50, 0);
        sprite.InViewChanged += seen => heard.Add($"sprite {seen}");
        hidden.InViewChanged += seen => heard.Add($"hidden {seen}");
        VisibilityWatcher? watcher = null;
        game.RunOnMainThread(() => watcher = game.Game.Display.Watch(new(9, 0), 1.5f));
        watcher!.Changed += seen => heard.Add($"circle {seen}");
        Assert.True(watcher.InView);
        Assert.Empty(heard);
        game.Step(2);
        Assert.Equal(["circle True", "sprite True"], heard);
        heard.Clear();
        camera.GameObject.Position = new(-2, 0);
        game.RunOnMainThread(() => sprite.GameObject.Active = false);
        game.Step(2);
        Assert.Equal(["circle False", "sprite False"], heard);
        heard.Clear();
        watcher.Dispose();
        camera.GameObject.Position = default;
        game.RunOnMainThread(sprite.GameObject.Destroy);
        game.Step(2);
        Assert.Empty(heard);
    }

    [Fact]
    public void Second_camera_draws_into_part_of_frame()
    {
        game.Add(new Sprite("tests/squares#red")).GameObject.Position = new(20, 0);
        var film = new Camera { IsMain = false, Size = 0.2f };
        game.Add(new GameObject("Film", film)).Position = new(20, 0);
        Assert.Same(camera, game.Game.Display.Camera);
        game.Game.Display.DrawDebugOverlay += canvas => film.Draw(canvas, new(100, 50, 200, 100));
        using var look = game.TakeSnapshot();
        Assert.Equal(new(255, 0, 0), look[150, 75]);
        Assert.Equal([SkiaSharp.SKColors.Black, SkiaSharp.SKColors.Black], [look[90, 75], look[150, 110]]);
    }

    private static Func<Vector2, Vector2, bool> Near(float distance) => (a, b) => Vector2.Distance(a, b) <= distance;

    private RigCamera Rig(float x, float size, int priority)
    {
        var rig = new RigCamera { Size = size, Priority = priority };
        game.Add(new GameObject("Rig", rig) { Position = new(x, 0) });
        return rig;
    }
}
