using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws the parts of one puppet, each in its place on the one that carries it.</summary>
internal sealed class PuppetRenderer(Puppet puppet)
{
    /// <summary>How large a part has to be to count as a limb, in units of the interface. Smaller ones are eyes that blink.</summary>
    private const float SmallestLimb = 20;

    /// <summary>How far a limb may go from one picture to the next while the game rests, without being seen to jump.</summary>
    private const float LongestStep = 2;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly Dictionary<string, bool> shown = [];
    private readonly Dictionary<string, Picture> held = [];
    private SKCanvas canvas = null!;
    private PuppetRig puppetRig = null!;
    private PictureRenderer pictureRenderer = null!;
    private Matrix3x2 stand;
    private float scale;
    private string mood = Moods.Calm;

    /// <summary>The pixels that its parts have touched, or a little more. What it reaches in a jump is much more.</summary>
    public SKRect Touched { get; private set; }

    /// <summary>The moment that is drawn, in real seconds.</summary>
    public double Now => puppet.Game.Clock.RealTime;

    /// <summary>How much farther parts may go from one picture to the next in a light wind, when nobody follows them closely.</summary>
    public float Slack => 1 / MathF.Sqrt(puppet.Game.Clock.Ambient.Speed);

    /// <summary>So many pixels a limb can go from one picture to the next without being seen to jump.</summary>
    public float LongestWay => LongestStep * puppet.Game.Display.CanvasScale;

    /// <summary>What was drawn last: each part, and its place.</summary>
    public List<DrawnPuppetPart> Strokes { get; private set; } = [];

    public void Show(string part, bool show) => shown[part] = show;

    public void Hold(string part, Picture? picture)
    {
        if (picture is null) held.Remove(part);
        else held[part] = picture;
    }

    public void Draw(SKCanvas target, PuppetRig shape, in Matrix3x2 place)
    {
        Touched = SKRect.Empty;
        Strokes.Clear();
        scale = MathF.Sqrt(MathF.Abs(place.GetDeterminant()));
        if (scale < 0.001f) return;
        (canvas, puppetRig, stand) = (target, shape, place);
        pictureRenderer = puppet.Game.Display.Pictures.PictureRenderer;
        mood = puppet.Pose.Mood ?? puppet.Mood;
        if (!shape.HasMood(mood)) mood = Moods.Calm;
        foreach (var root in shape.Roots)
        {
            if (puppet.Only?.Contains(root.Name) ?? !puppet.Without.Contains(root.Name)) Draw(root, place);
        }
        pictureRenderer.EndBundle(canvas);
    }

    private void Draw(PuppetPart part, in Matrix3x2 above)
    {
        if (part.IsMood && part.Name != mood) return;
        var pose = puppet.Pose[part.Index];
        var opacity = OpacityOf(part, pose);
        if (opacity <= 0) return;
        // Who is mirrored still throws the shadow away from the sun.
        var pin = part.Pin ?? puppetRig.Feet;
        if (part.Name == "shadow" && above.GetDeterminant() < 0) pose.X -= 2 * (pin.X - puppetRig.Feet.X);
        var place = part.Place(pose) * above;
        if (part.Children.Count > 0)
        {
            // Parts that lie over each other fade as one.
            var isVeiled = opacity < 1;
            if (isVeiled) SaveVeiled(above, opacity);
            foreach (var child in part.Children) Draw(child, place);
            if (!isVeiled) return;
            pictureRenderer.EndBundle(canvas);
            canvas.Restore();
            return;
        }
        if (held.Count > 0 && held.TryGetValue(part.Name, out var picture))
        {
            pictureRenderer.EndBundle(canvas);
            canvas.SetMatrix(place.ToSkia());
            canvas.Translate(pin.X, pin.Y);
            canvas.Scale(1 / puppetRig.Size);
            Touch(canvas.TotalMatrix.MapRect(picture.Bounds));
            Add(new DrawnPuppetPart(picture, place, picture.Bounds, opacity));
            picture.Draw(canvas, SKColors.White, opacity);
        }
        else if (part.Pictures.Count > 0)
        {
            // Parts at rest, such as the hill under a palm tree, are copied many times faster on whole pixels.
            var isAtRest = pictureRenderer.IsOnPixels && place == stand && place is { M12: 0, M11: > 0, M22: > 0 };
            var pixels = part.At(scale, isAtRest, pictureRenderer);
            isAtRest &= pixels.Fits(new Vector2(scale));
            Touch(place.Around(pixels.Bounds));
            var toCanvas = isAtRest
                ? Matrix3x2.CreateTranslation(PixelSnapping.At(place.M31), PixelSnapping.At(place.M32))
                : Matrix3x2.CreateScale(1 / pixels.Scale.X) * place;
            Add(new DrawnPuppetPart(pixels, place, pixels.Bounds, opacity));
            pictureRenderer.DrawBundled(canvas, pixels, isAtRest ? SKSamplingOptions.Default : Smooth, toCanvas, opacity);
        }
    }

    /// <summary>
    /// The longest way that any part, and any limb, has gone since these strokes were drawn, in pixels. Null when other parts are seen now,
    /// or with another opacity.
    /// </summary>
    public (float All, float Limbs)? WaySince(List<DrawnPuppetPart> before)
    {
        if (before.Count != Strokes.Count) return null;
        var (all, limbs) = (0f, 0f);
        for (var i = 0; i < before.Count; i++)
        {
            if (before[i].Look != Strokes[i].Look || before[i].Opacity != Strokes[i].Opacity) return null;
            var way = Strokes[i].WaySince(before[i]);
            all = Math.Max(all, way);
            if (way > limbs && IsLimb(Strokes[i])) limbs = way;
        }
        return (all, limbs);
    }

    /// <summary>Hands over the list of what was drawn last, and takes a used one to fill it the next time.</summary>
    public List<DrawnPuppetPart> Take(List<DrawnPuppetPart> used)
    {
        var drawn = Strokes;
        Strokes = used;
        return drawn;
    }

    private void Add(in DrawnPuppetPart stroke)
    {
        Strokes.Add(stroke);
        if (canvas is DisplayList displayList) displayList.MotionTolerance = IsLimb(stroke) ? LongestWay : float.PositiveInfinity;
    }

    private bool IsLimb(in DrawnPuppetPart stroke) => stroke.Size >= SmallestLimb * puppet.Game.Display.CanvasScale;

    private void Touch(SKRect part) => Touched = Touched.IsEmpty ? part : SKRect.Union(Touched, part);

    private void SaveVeiled(in Matrix3x2 above, float opacity)
    {
        using var veil = new SKPaint { Color = SKColors.White.WithAlpha((byte)(opacity * 255 + 0.5f)) };
        Strokes.Add(new DrawnPuppetPart(puppetRig, above, puppetRig.Reach, opacity));
        if (canvas is DisplayList displayList) displayList.StateHash = HashCode.Combine(displayList.StateHash, opacity);
        pictureRenderer.EndBundle(canvas);
        canvas.SetMatrix(above.ToSkia());
        canvas.SaveLayer(puppetRig.Reach, veil);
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
