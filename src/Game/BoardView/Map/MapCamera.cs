using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Switches on the virtual camera of its object while the map is open. Each part of the world has one, which is enabled while the player's
/// piece is there.
/// </summary>
public sealed class MapCamera : VirtualCameraTrigger
{
    [Inject] private readonly MapView map = null!;
    [Self] private readonly VirtualCamera camera = null!;

    private Vector2 originalPosition;
    private bool isActive;

    /// <summary>Bounds of the visible area. <c>Top</c> is the smaller number, since y grows upwards.</summary>
    public required SKRect CameraBounds { get; init; }

    /// <summary>Inset of <see cref="CameraSoftBounds"/> on each side, in units.</summary>
    public Vector2 CameraSoftBoundsOffset { get; init; } = new(2);

    /// <summary>The view settles inside these bounds after a drag.</summary>
    public SKRect CameraSoftBounds => SKRect.Inflate(CameraBounds, -CameraSoftBoundsOffset.X, -CameraSoftBoundsOffset.Y);

    /// <summary>Whether the map can be dragged horizontally.</summary>
    public bool DragX { get; init; } = true;

    /// <summary>Whether the map can be dragged vertically.</summary>
    public bool DragY { get; init; } = true;

    public void SetActive(bool active) => isActive = active;

    public override bool IsFulfilled(Vector2? target)
    {
        Enabled = target is { } place && CameraBounds.Contains(place.X, place.Y);
        return isActive;
    }

    /// <summary>Returns the nearest camera position that shows nothing outside the bounds, or their centre if they are smaller than the view.</summary>
    public Vector2 ClampInBounds(Vector2 target) => Clamp(target, CameraBounds);

    public Vector2 ClampInSoftBounds(Vector2 target) => Clamp(target, CameraSoftBounds);

    protected override void OnCreated()
    {
        camera.FrameMode = VirtualCameraFrameMode.Fix;
        originalPosition = GameObject.WorldPosition;
    }

    protected override void OnEnabled() => map.Register(this);

    protected override void OnDisabled() => map.IfAlive()?.Unregister(this);

    /// <summary>Keeps the view inside a box. On an axis on which the box is smaller than the view, it is centred.</summary>
    private Vector2 Clamp(Vector2 target, SKRect box)
    {
        var high = camera.Rig.Size;
        var wide = high * Game.Display.Size.Width / Game.Display.Size.Height;
        return new Vector2(
            DragX ? Limit(target.X, box.Left + wide, box.Right - wide) : originalPosition.X,
            DragY ? Limit(target.Y, box.Top + high, box.Bottom - high) : originalPosition.Y);

        static float Limit(float value, float min, float max) => min < max ? Math.Clamp(value, min, max) : (min + max) / 2;
    }
}
