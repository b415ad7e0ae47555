using System.Numerics;

namespace Pawnhollow.Tests;

/// <summary>The position of the player's piece enables and disables cameras.</summary>
public sealed class VirtualCameraTests : SceneTemplate, IDisposable
{
    private static readonly Vector2 Nowhere = new(50, 50);

    private readonly TestGame game = new();
    private readonly GameObject king = new("King") { Position = Nowhere };
    private readonly List<string> events = [];
    private readonly Scene scene;
    private readonly CameraSystem system;

    public VirtualCameraTests()
    {
        scene = game.Load(this);
        system = scene.Services.Get<CameraSystem>();
        system.VirtualCameraActivated += camera => events.Add($"{camera.GameObject.Name} on");
        system.VirtualCameraDeactivated += camera => events.Add($"{camera.GameObject.Name} off");
    }

    public void Dispose() => game.Dispose();

    public override void Install(Container services) => CameraSystem.Install(services);

    public override void Build(Scene scene)
    {
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(king);
    }

    /// <summary>
    /// `expected` has an "x" where the camera is enabled: without a player, outside both trigger areas, in one of them, and in both.
    /// </summary>
    [Theory]
    [InlineData(VirtualCameraTriggerMode.All, "---x")]
    [InlineData(VirtualCameraTriggerMode.One, "--xx")]
    [InlineData(VirtualCameraTriggerMode.None, "xx--")]
    public void VirtualCamera_is_enabled_by_areas_and_trigger_mode(VirtualCameraTriggerMode mode, string expected)
    {
        var view = Add(new VirtualCamera { TriggerMode = mode }, 0, 1);
        var seen = "";
        foreach (var place in (Vector2?[])[null, Nowhere, new(-0.8f, 0), new(0.5f, 0)])
        {
            game.RunOnMainThread(() => system.Follow = place is null ? null : king);
            king.Position = place ?? Nowhere;
            game.Step(2);
            seen += view.Rig.Enabled ? 'x' : '-';
        }
        Assert.Equal(expected, seen);
        game.ExpectNoFailures();
    }

    [Fact]
    public void VirtualCamera_with_single_trigger_stays_enabled()
    {
        game.RunOnMainThread(() => system.Follow = king);
        king.Position = default;
        var own = new List<string>();
        var once = new VirtualCamera { TriggerMultiplicity = 1 };
        once.Activated += _ => own.Add("on");
        Add(once, 0);
        var far = Add(new VirtualCamera(), 20);
        game.Step(3);
        Assert.Equal(["View 0 on", "View 20 off"], events);
        Assert.Equal(["on"], own);
        Assert.Equal(once, system.Current);
        king.Position = new(20, 0);
        game.Step(3);
        Assert.Equal((true, true), (once.Rig.Enabled, far.Rig.Enabled));
        Assert.Equal(far, system.Current);
        Assert.Equal(["View 0 on", "View 20 off", "View 20 on"], events);
        game.ExpectNoFailures();
    }

    /// <summary>The camera follows a cart, zooms out on the way, and is disabled at the end of the path.</summary>
    [Fact]
    public void DollyCart_starts_in_trigger_area_and_stops_at_path_end()
    {
        var cart = new DollyCart { Speed = 2, Path = new DollyPath([new(0, 0, 3), new(4, 0, 3)]) };
        game.RunOnMainThread(() => scene.Add(new GameObject("Cart", cart)));
        var view = Add(new VirtualCamera { FrameMode = VirtualCameraFrameMode.CinematicDolly, Follow = cart.GameObject }, 0);
        game.RunOnMainThread(() => system.Follow = king);
        game.Wait(0.5);
        Assert.Equal((false, 0f), (cart.Running, cart.Position));
        king.Position = default;
        game.Wait(0.2);
        // The cart moves on to the end of its path, although the piece has left the trigger area.
        king.Position = Nowhere;
        game.Wait(1.5);
        Assert.Equal((true, true), (view.Rig.Enabled, cart.Running));
        Assert.InRange(view.OrthographicSize, 5.5f, 7.4f);
        game.Wait(0.5);
        Assert.Equal((false, false), (view.Rig.Enabled, cart.Running));
        game.ExpectNoFailures();
    }

    [Fact]
    public void VirtualCamera_without_dolly_cart_logs_error()
    {
        game.RunOnMainThread(() => system.Follow = king);
        king.Position = default;
        Add(new VirtualCamera { FrameMode = VirtualCameraFrameMode.CinematicDolly }, 0);
        game.Step(3);
        Assert.Contains("no dolly cart found on follow target", Assert.Single(game.Failures));
    }

    /// <summary>
    /// From its lowest row, the player sees the whole board and the first cell of the next one. An upright window shows them without smaller
    /// cells.
    /// </summary>
    [Theory]
    [InlineData(6)]
    [InlineData(7)]
    public void High_board_is_clear_of_hud(int rows)
    {
        var next = new Cell(0, rows);
        HashSet<Cell> board = [.. Enumerable.Range(0, rows).Select(row => new Cell(0, row))];
        game.RunOnMainThread(() =>
        {
            foreach (var view in BoardCameras.Along([("High", board), ("Next", [next])], always: false)) scene.Add(view);
            system.Follow = king;
            king.Position = default(Cell).Centre;
        });
        game.Wait(3);
        var camera = game.Game.Display.Camera!;
        // The heads in the piece bar begin at 589, the HUD counters end at 106. The front edge of a cell is 0.2 units high.
        Assert.InRange(camera.ToScreen(new(0, -0.2f)).Y, 500, 589);
        Assert.InRange(camera.ToScreen(next.Centre).Y, 106, 200);
        game.Game.Display.Resize(720, 1280);
        game.Wait(1);
        Assert.Equal(Units.PixelsPerUnit, camera.ToScreen(new(1, 0)).X - camera.ToScreen(default).X, 0.1);
        game.ExpectNoFailures();
    }

    /// <summary>Adds a camera with a trigger area two units wide around each of these positions.</summary>
    private VirtualCamera Add(VirtualCamera camera, params float[] places)
    {
        var view = new GameObject($"View {places[0]}", [camera, .. places.Select(x => new VirtualCameraAreaTrigger(Area.Box(2, 2, new(x, 0))))]);
        game.RunOnMainThread(() => scene.Add(view));
        return camera;
    }
}
