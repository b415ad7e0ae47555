using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// A camera that is active while the player's piece is in its trigger areas. One without areas is active as long as its object is, and has
/// priority over all others, such as the camera of a battle.
/// </summary>
public sealed class VirtualCamera : Component
{
    private const int ActivePriority = 11;
    private const int IdlePriority = 10;
    private const int PriorityWithoutAreas = 12;

    /// <summary>Share of the remaining zoom that a cinematic applies in each sixtieth of a second.</summary>
    private const double ZoomShare = 0.00725;

    [Inject(Optional = true)] private readonly CameraSystem? cameras = null;

    private VirtualCameraTrigger[] triggers = [];
    private bool isFirstPass = true;
    private bool wasTriggered;

    /// <summary>Raised before the camera is switched on.</summary>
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

    /// <summary>Maximum number of activations by its areas. After that the camera keeps its state.</summary>
    public int TriggerMultiplicity { get; init; } = int.MaxValue;

    public int TriggerCount { get; private set; }

    /// <summary>Half of the visible height, in units, in a window that is wider than high.</summary>
    public float OrthographicSize
    {
        get;
        set
        {
            field = value;
            FitToWindow();
        }
    } = Units.ReferenceSize.Y / Units.PixelsPerUnit / 2;

    /// <summary>Minimum visible height, in units, in a window of any shape.</summary>
    public float MinHeight { get; set; }

    /// <summary>The object that the camera follows, unless <see cref="FrameMode"/> is fixed.</summary>
    public GameObject? Follow { get => Rig.Target; set => Rig.Target = value; }

    /// <summary>The engine's camera that this component switches on and off.</summary>
    public RigCamera Rig { get; } = new() { Slack = new(1.5f, 1) };

    public IReadOnlyList<VirtualCameraTrigger> Triggers => triggers;

    /// <summary>Whether the trigger condition is met by the position of the player's piece.</summary>
    public bool Triggered { get; private set; }

    public bool TriggeredUp => Triggered && !wasTriggered;

    public bool TriggeredDown => !Triggered && wasTriggered;

    /// <summary>Cells that the camera shows. Decoration at the window's edge must not hide them.</summary>
    public IReadOnlySet<Cell>? Cells { get; init; }

    /// <summary>
    /// Bounds of the visible area while the camera follows the player's piece. It leaves them only to show reachable cells or the
    /// destination of a hint.
    /// </summary>
    public SKRect? Limits
    {
        get;
        set => Rig.Limits = field = value;
    }

    private DollyCart? Dolly => Follow.IfAlive()?.Find<DollyCart>();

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
        if (TriggerCount >= TriggerMultiplicity || FrameMode == VirtualCameraFrameMode.CinematicDolly && Dolly is { Running: true }) return;
        var before = Triggered;
        if (triggers.Length > 0)
        {
            var fulfilled = triggers.Count(trigger => trigger.IsFulfilled(target));
            Triggered = TriggerMode switch
            {
                VirtualCameraTriggerMode.All => fulfilled == triggers.Length,
                VirtualCameraTriggerMode.One => fulfilled > 0,
                _ => fulfilled == 0,
            };
        }
        if (Triggered && !before) TriggerCount++;
        // The first update always raises a change, so that the camera gets a defined state.
        if (isFirstPass) wasTriggered = !Triggered;
        isFirstPass = false;
    }

    protected override void OnCreated()
    {
        triggers = [.. GameObject.All<VirtualCameraTrigger>()];
        if (triggers.Length == 0) Rig.Priority = PriorityWithoutAreas;
        else Rig.Enabled = false;
        GameObject.Add(Rig);
        if (FrameMode == VirtualCameraFrameMode.CinematicDolly && Dolly is { } cart) cart.Running = false;
    }

    protected override void OnEnabled()
    {
        Game.Display.Resized += FitToWindow;
        FitToWindow();
        cameras?.Add(this);
    }

    protected override void LateUpdate() => wasTriggered = Triggered;

    protected override void OnDisabled()
    {
        Game.Display.Resized -= FitToWindow;
        cameras.IfAlive()?.Remove(this);
        if (FrameMode != VirtualCameraFrameMode.CinematicDolly || Dolly is not { Running: true } cart) return;
        (cart.Position, cart.Running) = (0, false);
    }

    /// <summary>
    /// Fits the zoom to the window. A high window shows more above and below, so that the visible width is never less than twice the
    /// <see cref="OrthographicSize"/>.
    /// </summary>
    private void FitToWindow()
    {
        if (!IsAlive || !GameObject.IsInScene) return;
        var window = Game.Display.Size;
        Rig.Size = Math.Max(OrthographicSize * Math.Max(1, (float)window.Height / window.Width), MinHeight / 2);
    }

    /// <summary>Follows the cart until it returns to the start of its path. The z of the path adds to the zoom.</summary>
    private async Task Cinematic()
    {
        var cart = Dolly ?? throw new InvalidOperationException("no dolly cart found on follow target");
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
