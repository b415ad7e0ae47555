using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Activates each <see cref="VirtualCamera"/> whose areas contain the player's piece. It is on the object of the real camera, whose
/// director blends between them.
/// </summary>
public sealed class CameraSystem : Component, ICellVisibility
{
    private readonly List<VirtualCamera> cameras = [];
    private readonly CameraFraming framing = new();
    private Vector2? goal;

    [Inject(Optional = true)] private readonly HudObstacles? obstacles = null;

    public event Action<VirtualCamera>? VirtualCameraActivated;

    public event Action<VirtualCamera>? VirtualCameraDeactivated;

    [Self] public CameraDirector Director { get; private set; } = null!;

    /// <summary>The object that the cameras follow: the player's piece.</summary>
    public GameObject? Follow
    {
        get;
        set
        {
            field = value;
            foreach (var camera in cameras) LetFollow(camera);
        }
    }

    /// <summary>The camera that is shown, or to which the director is blending.</summary>
    public VirtualCamera? Current => Director.Live.IfAlive()?.GameObject.Find<VirtualCamera>();

    /// <summary>The cell to which the hint arrow points, or null. The camera shifts to show it if it is not far outside the view.</summary>
    public Cell? Destination { get => framing.Goal; set => framing.Goal = value; }

    /// <summary>Cells that decoration at the window's edge must not hide.</summary>
    public IEnumerable<Cell> CellsToKeepVisible => Current?.Cells is { } cells ? cells.Concat(framing.Seen) : [];

    /// <summary>
    /// Creates the real camera with its director. The scene's container must have been set up with <see cref="Install"/>.
    /// </summary>
    public static GameObject MakeCamera(Scene scene) => new("Camera", new Camera(), new CameraDirector(), scene.Services.Get<CameraSystem>());

    public static void Install(Container services) => services.Bind(new CameraSystem()).As<ICellVisibility>();

    /// <summary>Returns whether the centre of the cell is in the window, below the horizon fade and not covered by a HUD control.</summary>
    public bool IsVisible(Cell cell) => Game.Display.Camera is not { } camera
        || CameraFraming.ExcludeFade(camera.View).Contains(cell.Centre.X, cell.Centre.Y) && obstacles?.Covers(cell.Centre) != true;

    /// <summary>Keeps the piece's cell and all cells that it can reach in view and clear of HUD controls.</summary>
    public void KeepInView(Cell from, IEnumerable<Cell> moves)
    {
        goal = null;
        framing.FrameCells(from, moves);
    }

    /// <summary>
    /// Moves the camera ahead to the target of a move, so that it stands still by the time the player touches the next cell.
    /// </summary>
    public void AnticipateMove(Cell to, IEnumerable<Cell> moves)
    {
        goal = to.Centre;
        framing.FrameCells(to, moves);
    }

    /// <summary>Stops framing reachable cells after play has ended; the camera only follows the piece.</summary>
    public void StopFraming()
    {
        goal = null;
        framing.Stop();
    }

    /// <summary>Makes camera changes jump instead of blend until the returned cut is ended.</summary>
    internal CameraCut BeginCut() => new(Director);

    internal void Add(VirtualCamera camera)
    {
        cameras.Add(camera);
        LetFollow(camera);
    }

    internal void Remove(VirtualCamera camera) => cameras.Remove(camera);

    protected override void OnEnabled() => Game.Display.Resized += framing.Invalidate;

    protected override void OnDisabled() => Game.Display.Resized -= framing.Invalidate;

    protected override void Update()
    {
        var piece = Follow.IfAlive()?.WorldPosition;
        if (piece == goal) goal = null;
        var target = piece is null ? null : goal ?? piece;
        // Copy the list: activating a camera can add or remove a map camera.
        var all = cameras.ToArray();
        foreach (var camera in all)
        {
            camera.Rig.Goal = goal;
            camera.UpdateTriggering(target);
        }
        foreach (var camera in all)
        {
            if (camera.Triggers.Count == 0) continue;
            if (camera.TriggeredUp)
            {
                camera.SetActive(true);
                VirtualCameraActivated.Raise(camera);
            }
            else if (camera.TriggeredDown)
            {
                camera.SetActive(false);
                VirtualCameraDeactivated.Raise(camera);
            }
        }
        if (target is { } place && Array.FindLast(all, camera => camera.Rig is { Enabled: true, Follows: true }) is { } seen)
            framing.UpdateLimits(seen, place, obstacles);
    }

    private void LetFollow(VirtualCamera camera)
    {
        if (camera.FrameMode == VirtualCameraFrameMode.Follow) camera.Follow = Follow;
    }
}
