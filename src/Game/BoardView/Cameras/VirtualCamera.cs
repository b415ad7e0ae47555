using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// A view of the world that is on while the child's piece is in its areas. One without areas is on as long as its object is awake,
/// and wins over all others, such as the view of a battle.
/// </summary>
public sealed class VirtualCamera : Component
{
    private const int ActivePriority = 11;
    private const int IdlePriority = 10;
    private const int PriorityWithoutAreas = 12;

    /// <summary>How much of the way to its size a camera goes in each step of a cinematic, a sixtieth of a second long.</summary>
    private const double ZoomShare = 0.00725;

    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;

    private VirtualCameraTrigger[] triggers = [];
    private bool isFirstPass = true;
    private bool wasTriggered;

    /// <summary>It is on from now on.</summary>
    public event Action<VirtualCamera>? Activated;

    public event Action<VirtualCamera>? Deactivated;

    public VirtualCameraFrameMode FrameMode
    {
        get;
        set
        {
            field = value;
            Rig.Follows = value != VirtualCameraFrameMode.Fix;
        }
    }

    public VirtualCameraTriggerMode TriggerMode { get; init; }

    /// <summary>How often it can be switched on by its areas. After that it stays as it is.</summary>
    public int TriggerMultiplicity { get; init; } = int.MaxValue;

    public int TriggerCount { get; private set; }

    /// <summary>Half of the height that it shows, in units, in a window that is wider than high.</summary>
    public float OrthographicSize
    {
        get;
        set
        {
            field = value;
            FitToWindow();
        }
    } = Units.ReferenceSize.Y / Units.PixelsPerUnit / 2;

    /// <summary>Whom it looks at when it doesn't stand still.</summary>
    public GameObject? Follow { get => Rig.Target; set => Rig.Target = value; }

    /// <summary>The camera of the engine that it switches on and off.</summary>
    public RigCamera Rig { get; } = new() { Slack = new(1.5f, 1) };

    public IReadOnlyList<VirtualCameraTrigger> Triggers => triggers;

    /// <summary>Whether its areas hold the child's piece.</summary>
    public bool Triggered { get; private set; }

    public bool TriggeredUp => Triggered && !wasTriggered;

    public bool TriggeredDown => !Triggered && wasTriggered;

    /// <summary>The squares that it shows, which nothing at the edge of the window may hide.</summary>
    public IReadOnlySet<Cell>? Cells { get; init; }

    /// <summary>What it may show of the world while it follows the child's piece, unless a square to which that can go lies further out.</summary>
    public SKRect? Limits
    {
        get;
        set => Rig.Limits = field = value;
    }

    private DollyCart? Cart => Follow.IfAlive()?.Find<DollyCart>();

    public void SetActive(bool active)
    {
        if (active == Rig.Enabled) return;
        if (active)
        {
            Activated.Raise(this);
            Rig.Enabled = true;
            Rig.Priority = ActivePriority;
            if (FrameMode == VirtualCameraFrameMode.CinematicDolly) _ = Run(Cinematic);
        }
        else
        {
            Rig.Enabled = false;
            Rig.Priority = IdlePriority;
            Deactivated.Raise(this);
        }
    }

    internal void UpdateTriggering(Vector2? target)
    {
        if (TriggerCount >= TriggerMultiplicity || FrameMode == VirtualCameraFrameMode.CinematicDolly && Cart is { Running: true }) return;
        var before = Triggered;
        if (triggers.Length > 0)
        {
            var holding = triggers.Count(trigger => trigger.IsFulfilled(target));
            Triggered = TriggerMode switch
            {
                VirtualCameraTriggerMode.All => holding == triggers.Length,
                VirtualCameraTriggerMode.One => holding > 0,
                _ => holding == 0,
            };
        }
        if (Triggered && !before) TriggerCount++;
        // The first time it is always switched, one way or the other.
        if (isFirstPass) wasTriggered = !Triggered;
        isFirstPass = false;
    }

    protected override void OnCreated()
    {
        triggers = [.. GameObject.All<VirtualCameraTrigger>()];
        if (triggers.Length == 0) Rig.Priority = PriorityWithoutAreas;
        else Rig.Enabled = false;
        GameObject.Add(Rig);
        if (FrameMode == VirtualCameraFrameMode.CinematicDolly && Cart is { } cart) cart.Running = false;
        FitToWindow();
    }

    protected override void OnEnabled()
    {
        Game.Display.Resized += FitToWindow;
        cameras?.Add(this);
    }

    protected override void LateUpdate() => wasTriggered = Triggered;

    protected override void OnDisabled()
    {
        Game.Display.Resized -= FitToWindow;
        cameras.IfAlive()?.Remove(this);
        if (FrameMode != VirtualCameraFrameMode.CinematicDolly || Cart is not { Running: true } cart) return;
        (cart.Position, cart.Running) = (0, false);
    }

    /// <summary>A high window shows more above and below, and never less than the width for which everything is drawn.</summary>
    private void FitToWindow()
    {
        if (!IsAlive || !GameObject.IsInScene) return;
        var window = Game.Display.Size;
        Rig.Size = OrthographicSize * Math.Max(1, (float)window.Height / window.Width);
    }

    /// <summary>Rides along until the cart is back at the start of its path; the path says how far away the camera is.</summary>
    private async Task Cinematic()
    {
        var cart = Cart ?? throw new InvalidOperationException("no dolly cart found on follow target");
        var size = OrthographicSize;
        (cart.Position, cart.Running) = (0, true);
        var farthest = cart.Position;
        await Seconds(0.1);
        while (cart.Position >= farthest)
        {
            farthest = cart.Position;
            var wanted = size + (cart.Path?.At(farthest).Z ?? 0);
            OrthographicSize += (wanted - OrthographicSize) * (float)(1 - Math.Pow(1 - ZoomShare, Game.Clock.Delta * 60));
            await Frame();
        }
        cart.Running = false;
        SetActive(false);
    }
}
