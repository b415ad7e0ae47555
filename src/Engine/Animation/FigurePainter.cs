/*
 * Paints a puppet by walking its tree of parts from the roots, multiplying each part's transform
 * with that of its carrier. The public Draw first stores the canvas, figure, sheet and mood that
 * the recursion reads. Only parts without children put down pixels, from the sheet or from a held
 * picture. Show and Hold keep their settings by part name until they are changed.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Draws the parts of one puppet, each in its place on the one that carries it.</summary>
internal sealed class FigurePainter(Puppet puppet)
{
    private readonly SKPaint paint = new();
    private readonly Dictionary<string, bool> shown = [];
    private readonly Dictionary<string, Picture> held = [];
    private SKCanvas canvas = null!;
    private Figure figure = null!;
    private FigureSheet sheet = null!;
    private string mood = Moods.Calm;

    public void Show(string part, bool show) => shown[part] = show;

    public void Hold(string part, Picture? picture)
    {
        if (picture is null) held.Remove(part);
        else held[part] = picture;
    }

    public void Draw(SKCanvas target, Figure shape, in Matrix3x2 place)
    {
        // Square root of the area factor: doubling both axes gives determinant 4 and scale 2. The
        // absolute value lets mirrored places through.
        var scale = MathF.Sqrt(MathF.Abs(place.GetDeterminant()));
        if (scale < 0.001f) return;
        (canvas, figure) = (target, shape);
        sheet = shape.For(scale, puppet.Game.Clock.Frame);
        mood = puppet.Pose.Mood ?? puppet.Mood;
        if (!shape.HasMood(mood)) mood = Moods.Calm;
        foreach (var root in shape.Roots)
        {
            if (puppet.Only is null || puppet.Only.Contains(root.Name)) Draw(root, place);
        }
    }

    private void Draw(FigurePart part, in Matrix3x2 above)
    {
        if (part.IsMood && part.Name != mood) return;
        var pose = puppet.Pose[part.Index];
        var opacity = OpacityOf(part, pose);
        if (opacity <= 0) return;
        // Who is mirrored still throws the shadow away from the sun.
        if (part is { Name: "shadow", Pin: { } pin } && above.GetDeterminant() < 0) pose.X -= 2 * (pin.X - figure.Feet.X);
        var place = part.Place(pose) * above;
        // Capping at 1 keeps the byte from overflowing; adding 0.5 rounds, so opacity 0.5 becomes
        // 128.
        paint.Color = SKColors.White.WithAlpha((byte)(Math.Min(opacity, 1) * 255 + 0.5f));
        if (part.Children.Count == 0)
        {
            // Replaces the whole matrix, so shifts left by an earlier held picture do not add up.
            canvas.SetMatrix(place.ToSkia());
            if (held.Count > 0 && held.TryGetValue(part.Name, out var picture)) Draw(picture, part.Pin ?? default, opacity);
            else sheet.Draw(canvas, part.Index, paint);
            return;
        }
        // Parts that lie over each other fade as one.
        var isVeiled = opacity < 1;
        // The layer must take the opacity now, because drawing the children overwrites the colour
        // of the shared paint.
        if (isVeiled) canvas.SaveLayer(paint);
        foreach (var child in part.Children) Draw(child, place);
        if (isVeiled) canvas.Restore();
    }

    private void Draw(Picture picture, Vector2 pin, float opacity)
    {
        canvas.Translate(pin.X, pin.Y);
        canvas.Scale(1 / figure.Size);
        picture.Draw(canvas, SKColors.White, opacity);
    }

    private float OpacityOf(FigurePart part, in PartPose pose)
    {
        var isShown = !part.StartsHidden;
        if (shown.Count > 0 && shown.TryGetValue(part.Name, out var show))
        {
            if (!show) return 0;
            isShown = true;
        }
        // NaN means that the pose sets no opacity. A pose's 0 still hides a part that Show turned
        // on, while Show with false wins over the pose.
        return !float.IsNaN(pose.Opacity) ? pose.Opacity : isShown ? 1 : 0;
    }
}
