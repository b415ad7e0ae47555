using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws the parts of a puppet in their current pose, each relative to its parent part.</summary>
internal sealed class PuppetRenderer(Puppet puppet)
{
    /// <summary>Minimum size of a limb, in canvas units. Smaller parts, such as blinking eyes, may jump between two frames.</summary>
    private const float SmallestLimb = 20;

    /// <summary>Distance in canvas units that a limb can move between two frames at the idle frame rate without looking jerky.</summary>
    private const float LongestStep = 2;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly Dictionary<string, bool> shown = [];
    private SKCanvas canvas = null!;
    private PuppetRig puppetRig = null!;
    private PictureRenderer pictureRenderer = null!;
    private Matrix3x2 rootTransform;
    private float scale;
    private string mood = Moods.Calm;

    /// <summary>Bounds of the drawn parts, in pixels. Much smaller than the bounds of all poses.</summary>
    public SKRect DrawnBounds { get; private set; }

    /// <summary>Real time of the frame, in seconds.</summary>
    public double Now => puppet.Game.Clock.RealTime;

    /// <summary>
    /// Factor by which parts may move further between two frames when ambient motion has slowed down after a time without input.
    /// </summary>
    public float MotionToleranceFactor => 1 / MathF.Sqrt(puppet.Game.Clock.Ambient.Speed);

    /// <summary>Distance in pixels that a limb can move between two frames without looking jerky.</summary>
    public float MaxLimbStep => LongestStep * puppet.Game.Display.CanvasScale;

    /// <summary>The parts of the last drawing, with their transforms.</summary>
    public List<DrawnPuppetPart> DrawnParts { get; private set; } = [];

    public void Show(string part, bool show) => shown[part] = show;

    public void Draw(SKCanvas target, PuppetRig shape, in Matrix3x2 place)
    {
        DrawnBounds = SKRect.Empty;
        DrawnParts.Clear();
        scale = MathF.Sqrt(MathF.Abs(place.GetDeterminant()));
        if (scale < 0.001f) return;
        (canvas, puppetRig, rootTransform) = (target, shape, place);
        pictureRenderer = puppet.Game.Display.Pictures.PictureRenderer;
        mood = puppet.Pose.Mood ?? puppet.Mood;
        if (!shape.HasMood(mood)) mood = Moods.Calm;
        foreach (var root in shape.Roots)
        {
            if (puppet.Only?.Contains(root.Name) ?? !puppet.Without.Contains(root.Name)) Draw(root, place);
        }
        pictureRenderer.DrawBatch(canvas);
    }

    private void Draw(PuppetPart part, in Matrix3x2 above)
    {
        if (part.IsMood && part.Name != mood) return;
        var pose = puppet.Pose[part.Index];
        var opacity = OpacityOf(part, pose);
        if (opacity <= 0) return;
        // The shadow of a mirrored puppet must still fall away from the sun.
        var pin = part.Pin ?? puppetRig.Feet;
        if (part.Name == "shadow" && above.GetDeterminant() < 0) pose.X -= 2 * (pin.X - puppetRig.Feet.X);
        var place = part.GetTransform(pose) * above;
        if (part.Children.Count > 0)
        {
            // Overlapping parts fade together, else they would show through each other.
            var isFading = opacity < 1;
            if (isFading) BeginFade(above, opacity);
            foreach (var child in part.Children) Draw(child, place);
            if (!isFading) return;
            pictureRenderer.DrawBatch(canvas);
            canvas.Restore();
            return;
        }
        if (part.Pictures.Count == 0) return;
        // Parts that don't move, such as the hill below a palm tree, are aligned to whole pixels: copying them is many times faster.
        var isAtRest = pictureRenderer.SnapsToPixels && place == rootTransform && place is { M12: 0, M11: > 0, M22: > 0 };
        var pixels = part.At(scale, isAtRest, pictureRenderer);
        isAtRest &= pixels.Fits(new Vector2(scale));
        Touch(place.Around(pixels.Bounds));
        var toCanvas = isAtRest
            ? Matrix3x2.CreateTranslation(PixelSnapping.At(place.M31), PixelSnapping.At(place.M32))
            : Matrix3x2.CreateScale(1 / pixels.Scale.X) * place;
        Add(new DrawnPuppetPart(pixels, place, pixels.Bounds, opacity));
        pictureRenderer.DrawBatched(canvas, pixels, isAtRest ? SKSamplingOptions.Default : Smooth, toCanvas, opacity);
    }

    /// <summary>
    /// Returns the longest distance that any part and any limb have moved since an earlier drawing, in pixels. Null if other parts are
    /// visible or an opacity has changed.
    /// </summary>
    public (float All, float Limbs)? DistanceFrom(List<DrawnPuppetPart> before)
    {
        if (before.Count != DrawnParts.Count) return null;
        var (all, limbs) = (0f, 0f);
        for (var i = 0; i < before.Count; i++)
        {
            if (before[i].Source != DrawnParts[i].Source || before[i].Opacity != DrawnParts[i].Opacity) return null;
            var distance = DrawnParts[i].DistanceFrom(before[i]);
            all = Math.Max(all, distance);
            if (distance > limbs && IsLimb(DrawnParts[i])) limbs = distance;
        }
        return (all, limbs);
    }

    /// <summary>
    /// Returns the list of drawn parts, and keeps <paramref name="used"/> to fill it with the next drawing. This avoids new lists.
    /// </summary>
    public List<DrawnPuppetPart> TakeDrawnParts(List<DrawnPuppetPart> used)
    {
        var drawn = DrawnParts;
        DrawnParts = used;
        return drawn;
    }

    private void Add(in DrawnPuppetPart stroke)
    {
        DrawnParts.Add(stroke);
        if (canvas is DisplayList displayList) displayList.MotionTolerance = IsLimb(stroke) ? MaxLimbStep : float.PositiveInfinity;
    }

    private bool IsLimb(in DrawnPuppetPart stroke) => stroke.Size >= SmallestLimb * puppet.Game.Display.CanvasScale;

    private void Touch(SKRect part) => DrawnBounds = DrawnBounds.IsEmpty ? part : SKRect.Union(DrawnBounds, part);

    private void BeginFade(in Matrix3x2 above, float opacity)
    {
        using var layerPaint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(opacity * 255 + 0.5f)) };
        DrawnParts.Add(new DrawnPuppetPart(puppetRig, above, puppetRig.Reach, opacity));
        if (canvas is DisplayList displayList) displayList.StateHash = HashCode.Combine(displayList.StateHash, opacity);
        pictureRenderer.DrawBatch(canvas);
        canvas.SetMatrix(above.ToSkia());
        canvas.SaveLayer(puppetRig.Reach, layerPaint);
    }

    private float OpacityOf(PuppetPart part, in PartPose pose)
    {
        var isShown = !part.StartsHidden;
        if (shown.Count > 0 && shown.TryGetValue(part.Name, out var show))
        {
            if (!show) return 0;
            isShown = true;
        }
        return !float.IsNaN(pose.Opacity) ? pose.Opacity : isShown ? 1 : 0;
    }
}
