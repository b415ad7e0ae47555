using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>The world from afar, which the child pushes around with a finger and closes with a touch.</summary>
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

    /// <summary>The finger that pushes the map. Others that come meanwhile don't.</summary>
    private Touch? dragging;

    public MapView() : base("Map")
    {
        // One sees the world through it, and pushes it around.
        DimLayer.Colour = SKColors.Transparent;
        var finger = DimLayer.GameObject.Get<TouchArea>();
        finger.Pressed += touch => touched = touch.Position;
        finger.DragBegan += touch =>
        {
            if (dragging is null && Camera is not null) (dragging, dragStart) = (touch, touch.WorldPosition);
        };
        finger.Dragged += Drag;
        finger.DragEnded += LetGo;
        VisibleChanged += isOpen => Camera?.SetActive(isOpen);
    }

    /// <summary>Answers a touch on the map, at a point of the window, and says whether the child wants to stay.</summary>
    public Func<Vector2, bool>? Answer { get; set; }

    /// <summary>About how many seconds the map stays behind the finger.</summary>
    public float DragSmoothness { get; init; } = 0.05f;

    /// <summary>The same when it has been let go.</summary>
    public float DragEndSmoothness { get; init; } = 0.25f;

    /// <summary>For how many seconds of its speed it glides on.</summary>
    public float DragEndVelocityFactor { get; init; } = 0.3f;

    /// <summary>Through which one sees the map of this part of the world: the one that came last.</summary>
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

    /// <summary>A child who pushes the map does not want to leave it.</summary>
    protected override bool CanClose => dragging is null;

    public void Open() => _ = screens.Show(this);

    protected override void TouchBeside()
    {
        if (dragging is not null || Answer?.Invoke(touched) != true) base.TouchBeside();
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
        // The map opens where the game is seen just now.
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

    /// <summary>What was under the finger stays there, although the camera moves with it.</summary>
    private void Drag(Touch touch)
    {
        if (touch == dragging && Camera is { } camera)
            dragTarget = camera.ClampInBounds(camera.GameObject.WorldPosition - (touch.WorldPosition - dragStart));
    }

    private void LetGo(Touch touch)
    {
        if (touch != dragging) return;
        dragging = null;
        if (Camera is { } camera) dragTarget = camera.ClampInSoftBounds(dragTarget + dragVelocity * DragEndVelocityFactor);
    }
}
