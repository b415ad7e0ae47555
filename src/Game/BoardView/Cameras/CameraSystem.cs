using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Chooses through which <see cref="VirtualCamera"/> the child sees the world: those are on in whose areas its piece is. It is on the
/// object of the real camera, whose director leads softly from one to the next.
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

    /// <summary>Whom the cameras follow: the child's piece.</summary>
    public GameObject? Follow
    {
        get;
        set
        {
            field = value;
            foreach (var camera in cameras) LetFollow(camera);
        }
    }

    /// <summary>Through which one sees now, or is about to.</summary>
    public VirtualCamera? Current => Director.Live.IfAlive()?.GameObject.Find<VirtualCamera>();

    /// <summary>Whither the way leads, if the child wants to be shown that. The view moves aside until it is seen, where that is not far.</summary>
    public Cell? Destination { get => framing.Goal; set => framing.Goal = value; }

    /// <summary>The squares that nothing at the edge of the window may hide.</summary>
    public IEnumerable<Cell> Squares => Current?.Cells is { } cells ? cells.Concat(framing.Seen) : [];

    /// <summary>
    /// The real camera with all that belongs to it, for a scene whose container is told of it with <see cref="Install"/>.
    /// </summary>
    public static GameObject MakeCamera(Scene scene) => new("Camera", new Camera(), new CameraDirector(), scene.Services.Get<CameraSystem>());

    public static void Install(Container services) => services.Bind(new CameraSystem()).As<ICellVisibility>();

    /// <summary>Whether the middle of the square lies inside the window, before the mist of the horizon and beside all controls.</summary>
    public bool IsVisible(Cell cell) => Game.Display.Camera is not { } camera
        || CameraFraming.BeforeMist(camera.View).Contains(cell.Centre.X, cell.Centre.Y) && obstacles?.Covers(cell.Centre) != true;

    /// <summary>The child's piece stands on a square now and may go to others. None of them lies under a control or out of sight.</summary>
    public void KeepInView(Cell from, IEnumerable<Cell> moves)
    {
        goal = null;
        framing.Stand(from, moves);
    }

    /// <summary>
    /// The piece sets off, and will be able to go on from there. The view goes ahead, so that it stands still by the time the child touches the
    /// next square.
    /// </summary>
    public void AnticipateMove(Cell to, IEnumerable<Cell> moves)
    {
        goal = to.Centre;
        framing.Stand(to, moves);
    }

    /// <summary>Play has ended here: the view only goes along.</summary>
    public void FollowOnly()
    {
        goal = null;
        framing.Leave();
    }

    /// <summary>Lets the view jump from now on, where it would go softly otherwise, until the cut is ended.</summary>
    internal CameraCut BeginCut() => new(Director);

    internal void Add(VirtualCamera camera)
    {
        cameras.Add(camera);
        LetFollow(camera);
    }

    internal void Remove(VirtualCamera camera) => cameras.Remove(camera);

    protected override void OnEnabled() => Game.Display.Resized += framing.LookAgain;

    protected override void OnDisabled() => Game.Display.Resized -= framing.LookAgain;

    protected override void Update()
    {
        var piece = Follow.IfAlive()?.WorldPosition;
        if (piece == goal) goal = null;
        var target = piece is null ? null : goal ?? piece;
        // A map camera comes and goes in the middle of this.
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
            framing.Lead(seen, place, obstacles);
    }

    private void LetFollow(VirtualCamera camera)
    {
        if (camera.FrameMode == VirtualCameraFrameMode.Follow) camera.Follow = Follow;
    }
}
