using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Switches on the virtual camera of its object while the map is open. Each part of the world has one, which is enabled while the player's
/// piece is there.
/// </summary>
public sealed class MapCamera : VirtualCameraTrigger
{
    /// <summary>Default inset of the soft bounds, in units.</summary>
    public const float SoftEdge = 2;

    [Inject] private readonly MapView map = null!;
    [Self] private readonly VirtualCamera camera = null!;

    private Vector2 originalPosition;
    private bool isActive;

    /// <summary>Bounds of the visible area. <c>Top</c> is the smaller number, since y grows upwards.</summary>
    public required SKRect CameraBounds { get; init; }

    /// <summary>Inset of the soft bounds, inside which the view settles after a drag.</summary>
    public Vector2 CameraSoftBoundsOffset { get; init; } = new(SoftEdge);

    /// <summary>Whether the map can be dragged horizontally.</summary>
    public bool DragX { get; init; } = true;

    /// <summary>Whether the map can be dragged vertically.</summary>
    public bool DragY { get; init; } = true;

    private SKRect SoftBounds
    {
        get
        {
            var bounds = CameraBounds;
            bounds.Inflate(-CameraSoftBoundsOffset.X, -CameraSoftBoundsOffset.Y);
            return bounds;
        }
    }

    public void SetActive(bool active) => isActive = active;

    public override bool IsFulfilled(Vector2? target)
    {
        Enabled = target is { } place && CameraBounds.Contains(place.X, place.Y);
        return isActive;
    }

    /// <summary>Returns the nearest camera position that shows nothing outside the bounds.</summary>
    public Vector2 ClampInBounds(Vector2 target) => Clamp(target, CameraBounds);

    public Vector2 ClampInSoftBounds(Vector2 target) => Clamp(target, SoftBounds);

    protected override void OnCreated()
    {
        camera.FrameMode = VirtualCameraFrameMode.Fix;
        originalPosition = GameObject.WorldPosition;
    }

    protected override void OnEnabled() => map.Register(this);

    protected override void OnDisabled() => map.IfAlive()?.Unregister(this);

    /// <summary>Keeps the view inside a box. If the view is larger than that, the left and the upper edge have priority.</summary>
    private Vector2 Clamp(Vector2 target, SKRect box)
    {
        var high = camera.Rig.Size;
        var wide = high * Game.Display.Size.Width / Game.Display.Size.Height;
        return new Vector2(
            !DragX ? originalPosition.X
            : box.Left > target.X - wide ? box.Left + wide
            : box.Right < target.X + wide ? box.Right - wide : target.X,
            !DragY ? originalPosition.Y
            : box.Bottom < target.Y + high ? box.Bottom - high
            : box.Top > target.Y - high ? box.Top + high : target.Y);
    }
}
