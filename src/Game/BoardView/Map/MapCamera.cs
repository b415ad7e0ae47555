using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Lets the virtual camera on its object see the map while that is open, when the child's piece is in this part of the world.
/// </summary>
public sealed class MapCamera : VirtualCameraTrigger
{
    /// <summary>How much nearer to the middle the view usually settles by itself, in units.</summary>
    public const float SoftEdge = 2;

    [Inject] private readonly MapView map = null!;
    [Self] private readonly VirtualCamera camera = null!;

    private Vector2 originalPosition;
    private bool isClaiming;

    /// <summary>What may be seen of the world; the top is the smaller number.</summary>
    public required SKRect CameraBounds { get; init; }

    /// <summary>So much nearer to the middle the view settles by itself.</summary>
    public Vector2 CameraSoftBoundsOffset { get; init; } = new(SoftEdge);

    /// <summary>Whether the view can be pushed sideways.</summary>
    public bool DragX { get; init; } = true;

    /// <summary>Whether it can be pushed up and down.</summary>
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

    public void SetActive(bool active) => isClaiming = active;

    public override bool IsFulfilled(Vector2? target)
    {
        Enabled = target is { } place && CameraBounds.Contains(place.X, place.Y);
        return isClaiming;
    }

    /// <summary>The nearest place from which nothing outside is seen.</summary>
    public Vector2 ClampInBounds(Vector2 target) => Clamp(target, CameraBounds);

    public Vector2 ClampInSoftBounds(Vector2 target) => Clamp(target, SoftBounds);

    protected override void OnCreated()
    {
        camera.FrameMode = VirtualCameraFrameMode.Fix;
        originalPosition = GameObject.WorldPosition;
    }

    protected override void OnEnabled() => map.Register(this);

    protected override void OnDisabled() => map.IfAlive()?.Unregister(this);

    /// <summary>Where the view is larger than the map, its left and its upper edge lie on those of the window.</summary>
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
