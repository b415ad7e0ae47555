namespace Pawnhollow;

/// <summary>
/// Chooses through which <see cref="VirtualCamera"/> the child sees the world: those are on in whose areas its piece is. It is on the
/// object of the real camera, whose director leads softly from one to the next.
/// </summary>
public sealed class CameraSystem : Component
{
    private readonly List<VirtualCamera> cameras = [];
    private readonly ClearView clear = new();

    [Inject(Optional = true)] private readonly ControlsInFront? controls = null;

    public event Action<VirtualCamera>? VirtualCameraActivated;

    public event Action<VirtualCamera>? VirtualCameraDeactivated;

    [Self] public CameraDirector Director { get; private set; } = null!;

    /// <summary>Whom the cameras follow: the child's piece.</summary>
    public Thing? Follow
    {
        get;
        set
        {
            field = value;
            foreach (var camera in cameras) LetFollow(camera);
        }
    }

    /// <summary>Through which one sees now, or is about to.</summary>
    public VirtualCamera? Current => Director.Live.Alive()?.Thing.Find<VirtualCamera>();

    /// <summary>The squares that nothing at the edge of the window may hide.</summary>
    public IEnumerable<Cell> Squares => Current?.Cells is { } cells ? cells.Concat(clear.Seen) : [];

    /// <summary>
    /// The real camera with all that belongs to it, for a scene whose container is told of it with <see cref="Install"/>.
    /// </summary>
    public static Thing MakeCamera(Scene scene) => new("Camera", new Camera(), new CameraDirector(), scene.Services.Get<CameraSystem>());

    public static void Install(Container services) => services.Bind(new CameraSystem());

    /// <summary>The child's piece stands on a square now and may go to others. None of them lies under a control or out of sight.</summary>
    public void MakeRoom(Cell from, IEnumerable<Cell> moves) => clear.Stand(from, moves);

    /// <summary>The piece sets off: from now on the view only goes along.</summary>
    public void GoAlong() => clear.Leave();

    /// <summary>Lets the view jump from now on, where it would go softly otherwise, until the cut is ended.</summary>
    internal CameraCut BeginCut() => new(Director);

    internal void Add(VirtualCamera camera)
    {
        cameras.Add(camera);
        LetFollow(camera);
    }

    internal void Remove(VirtualCamera camera) => cameras.Remove(camera);

    protected override void SwitchedOn() => Game.Display.Resized += clear.LookAgain;

    protected override void SwitchedOff() => Game.Display.Resized -= clear.LookAgain;

    protected override void Step()
    {
        var target = Follow.Alive()?.WorldPosition;
        // A map camera comes and goes in the middle of this.
        var all = cameras.ToArray();
        foreach (var camera in all) camera.UpdateTriggering(target);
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
        if (target is { } piece && Array.FindLast(all, camera => camera.Rig is { Enabled: true, Follows: true }) is { } seen)
            clear.Lead(seen, piece, controls);
    }

    private void LetFollow(VirtualCamera camera)
    {
        if (camera.FrameMode == VirtualCameraFrameMode.Follow) camera.Follow = Follow;
    }
}
