using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Scales the visual on its object to fill a camera's view.</summary>
public sealed class FillScreen : Component
{
    [Self] private readonly Visual visual = null!;

    public Camera? Camera { get; set; }

    /// <summary>Whether to use the current main camera instead of <see cref="Camera"/>.</summary>
    public bool UseMainCamera { get; init; } = true;

    /// <summary>Whether to update the scale each frame, in case the view changes.</summary>
    public bool FillAtRuntime { get; init; }

    /// <summary>Whether to fit the height and keep the aspect ratio instead of stretching.</summary>
    public bool KeepRatio { get; init; }

    /// <summary>The picture whose aspect ratio is kept; by default that of the sprite.</summary>
    public Picture? Picture { get; set; }

    public float Factor { get; init; } = 1;

    public void Fill()
    {
        if (UseMainCamera) Camera = Game.Display.Camera;
        if (Camera is null) return;
        var size = KeepRatio ? SizeKeepingRatio(Camera) : SizeOfView(Camera);
        if (size is not { } wanted) return;
        var own = new Vector2(visual.Bounds.Width, visual.Bounds.Height) / Units.PixelsPerUnit;
        if (own.X > 0 && own.Y > 0) GameObject.Scale = wanted * Factor / own;
    }

    protected override void OnStarted() => Fill();

    protected override void LateUpdate()
    {
        if (FillAtRuntime) Fill();
    }

    private Vector2? SizeOfView(Camera camera)
    {
        var size = 2 * camera.Size * new Vector2(camera.Aspect, 1);
        if (GameObject.Parent is not { } parent) return size;
        var scale = new Vector2(new Vector2(parent.WorldMatrix.M11, parent.WorldMatrix.M12).Length(),
            new Vector2(parent.WorldMatrix.M21, parent.WorldMatrix.M22).Length());
        return scale.X == 0 ? size : size / scale;
    }

    private Vector2? SizeKeepingRatio(Camera camera)
    {
        Picture ??= (visual as Sprite)?.Picture;
        if (Picture is null) return null;
        var size = 2 * camera.Size * new Vector2(Picture.Bounds.Width / Picture.Bounds.Height, 1);
        // Shrink the picture in a portrait view, which is narrower.
        return camera.Aspect < 1 ? size * camera.Aspect * camera.Aspect : size;
    }
}
