using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>The map of the world. The player drags it with a finger and closes it with a tap.</summary>
public sealed class MapView : Sheet
{
    private const double FadingTime = 0.3;

    private readonly List<MapCamera> cameras = [];

    [Inject] private readonly CameraSystem cameraSystem = null!;
    [Inject] private readonly Screens screens = null!;

    private Vector2 touched;
    private Vector2 dragVelocity;
    private Vector2 dragStart;
    private Vector2 dragTarget;

    /// <summary>The touch that drags the map. Others are ignored meanwhile.</summary>
    private Touch? dragging;

    public MapView() : base("Map")
    {
        // The dim layer is transparent here: it shows the world and receives the drags.
        DimLayer.Colour = SKColors.Transparent;
        var finger = DimLayer.GameObject.Get<TouchArea>();
        finger.Pressed += touch => touched = touch.Position;
        finger.DragBegan += touch =>
        {
            if (dragging is null && Camera is not null) (dragging, dragStart) = (touch, touch.WorldPosition);
        };
        finger.Dragged += Drag;
        finger.DragEnded += EndDrag;
        VisibleChanged += isOpen => Camera?.SetActive(isOpen);
    }

    /// <summary>Handles a tap at a point of the window. Returns true to keep the map open.</summary>
    public Func<Vector2, bool>? TapHandler { get; set; }

    /// <summary>Smoothing time while dragging, in seconds.</summary>
    public float DragSmoothness { get; init; } = 0.05f;

    /// <summary>Smoothing time after a drag, in seconds.</summary>
    public float DragEndSmoothness { get; init; } = 0.25f;

    /// <summary>After a drag, the map glides on by its speed times this many seconds.</summary>
    public float DragEndVelocityFactor { get; init; } = 0.3f;

    /// <summary>The camera that shows the map of this part of the world: the last one registered.</summary>
    public MapCamera? Camera
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            if (value is null) return;
            value.SetActive(IsOpen);
            dragTarget = value.ClampInSoftBounds(value.GameObject.WorldPosition);
        }
    }

    /// <summary>A drag must not close the map.</summary>
    protected override bool CanClose => dragging is null;

    public void Open() => _ = screens.Show(this);

    protected override void OnTapOutside()
    {
        if (dragging is not null || TapHandler?.Invoke(touched) != true) base.OnTapOutside();
    }

    internal void Register(MapCamera camera)
    {
        foreach (var other in cameras) other.SetActive(false);
        cameras.Add(camera);
        Camera = camera;
    }

    internal void Unregister(MapCamera camera)
    {
        cameras.Remove(camera);
        if (cameras.Count > 0) Camera = cameras[^1];
    }

    protected override void Update()
    {
        if (Camera.IfAlive() is not { } camera) return;
        // Start the map at the position of the game's current camera.
        if (!IsOpen && cameraSystem.Current is { } current) dragTarget = camera.ClampInSoftBounds(current.GameObject.WorldPosition);
        camera.GameObject.WorldPosition = Smoothing.Follow(camera.GameObject.WorldPosition, dragTarget, ref dragVelocity,
            dragging is not null ? DragSmoothness : DragEndSmoothness, Game.Clock.RealDelta);
    }

    protected override async Task AnimateIn()
    {
        Page.Opacity = 0;
        await Page.FadeTo(1, FadingTime);
    }

    protected override async Task AnimateOut() => await Page.FadeTo(0, FadingTime);

    /// <summary>Moves the map so that the same point of the world stays under the finger.</summary>
    private void Drag(Touch touch)
    {
        if (touch == dragging && Camera is { } camera)
            dragTarget = camera.ClampInBounds(camera.GameObject.WorldPosition - (touch.WorldPosition - dragStart));
    }

    private void EndDrag(Touch touch)
    {
        if (touch != dragging) return;
        dragging = null;
        if (Camera is { } camera) dragTarget = camera.ClampInSoftBounds(dragTarget + dragVelocity * DragEndVelocityFactor);
    }
}
