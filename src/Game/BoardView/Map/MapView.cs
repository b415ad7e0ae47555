using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The world from afar, which the child pushes around with a finger and closes with a touch. Everything rests meanwhile. It is on an
/// object that never sleeps, such as the canvas of the view that comes and goes.
/// </summary>
/// <param name="view">What lies over the world while the map is open. It fills the window and takes the finger.</param>
public sealed class MapView(View view) : Component
{
    private readonly List<MapCamera> cameras = [];
    private readonly List<MapDeanimator> deanimators = [];

    [Inject] private readonly CameraSystem cameraSystem = null!;

    private Vector2 dragVelocity;
    private Vector2 dragStart;
    private Vector2 dragTarget;
    private bool dragging;

    /// <summary>About how many seconds the map stays behind the finger.</summary>
    public float DragSmoothness { get; init; } = 0.05f;

    /// <summary>The same when it has been let go.</summary>
    public float DragEndSmoothness { get; init; } = 0.25f;

    /// <summary>For how many seconds of its speed it glides on.</summary>
    public float DragEndVelocityFactor { get; init; } = 0.3f;

    public bool IsOpen { get; private set; }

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
            dragTarget = value.ClampInSoftBounds(value.Thing.WorldPosition);
        }
    }

    public void Toggle() => Show(!IsOpen);

    public void Close() => Show(open: false);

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

    internal void Register(MapDeanimator deanimator) => deanimators.Add(deanimator);

    internal void Unregister(MapDeanimator deanimator) => deanimators.Remove(deanimator);

    protected override void Created()
    {
        var finger = view.Thing.With(new TouchArea());
        finger.DragBegan += touch => (dragging, dragStart) = (Camera is not null, touch.WorldPosition);
        finger.Dragged += touch => Drag(touch.WorldPosition);
        finger.DragEnded += _ => LetGo();
        // Whoever touches a place wants to play on. The second touch of a double click on the map's button doesn't count.
        finger.Clicked += touch =>
        {
            if (!dragging && touch.Clicks == 1) Close();
        };
    }

    protected override void Step()
    {
        if (Camera.Alive() is not { } camera) return;
        // The map opens where the game is seen just now.
        if (!IsOpen && cameraSystem.Current is { } current) dragTarget = camera.ClampInSoftBounds(current.Thing.WorldPosition);
        camera.Thing.WorldPosition = Smoothing.Follow(camera.Thing.WorldPosition, dragTarget, ref dragVelocity,
            dragging ? DragSmoothness : DragEndSmoothness, Game.Clock.Delta);
    }

    private void Show(bool open)
    {
        if (open == IsOpen) return;
        IsOpen = open;
        view.AnimateVisible(open);
        Camera?.SetActive(open);
        if (open) deanimators.ForEach(deanimator => deanimator.Deanimate(rest: true));
        else _ = Run(GoOn);
    }

    /// <summary>The world wakes when nothing of the map is left.</summary>
    private async Task GoOn()
    {
        await view.Settled();
        if (!IsOpen) deanimators.ForEach(deanimator => deanimator.Deanimate(rest: false));
    }

    /// <summary>What was under the finger stays there, although the camera moves with it.</summary>
    private void Drag(Vector2 finger)
    {
        if (dragging && Camera is { } camera) dragTarget = camera.ClampInBounds(camera.Thing.WorldPosition - (finger - dragStart));
    }

    private void LetGo()
    {
        if (!dragging || Camera is not { } camera) return;
        dragging = false;
        dragTarget = camera.ClampInSoftBounds(dragTarget + dragVelocity * DragEndVelocityFactor);
    }
}
