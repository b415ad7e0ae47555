using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Notes what a picture is made of, in place of painting it. Everything is drawn on it as on any canvas; those who paint pixels write down here
/// what they would paint and where. Two sketches tell what has changed from one picture to the next.
/// </summary>
/// <param name="size">Of the picture, in pixels.</param>
/// <param name="step">How many pixels anything can go from one picture to the next without being seen to jump.</param>
internal sealed class DisplayList(SKSizeI size, float step) : SKNoDrawCanvas(size.Width, size.Height)
{
    private readonly List<DrawCommand> strokes = [];
    private readonly List<DisplayListItem> parts = [];
    private readonly List<SKRectI> frames = [];
    private readonly List<int> groupEnds = [];
    private readonly SKPictureRecorder recorder = new();
    private SKCanvas? unknown;
    private object owner = null!;
    private int first;
    private int veil;
    private bool isKnown;

    public SKSizeI Size => size;

    public IReadOnlyList<DrawCommand> Strokes => strokes;

    public IReadOnlyList<DisplayListItem> Parts => parts;

    /// <summary>Parts of the canvas to which something is cut.</summary>
    public IReadOnlyList<SKRectI> Frames => frames;

    /// <summary>For each canvas of the interface, in their order, the number of the part behind its last one.</summary>
    public IReadOnlyList<int> GroupEnds => groupEnds;

    /// <summary>A number for what changes the look of all that follows, such as that it is half faded. It ends with the part.</summary>
    public int StateHash { get; set; }

    /// <summary>
    /// How many pixels what follows can go from one picture to the next without being seen to jump, where that is not the usual number. It
    /// ends with the part.
    /// </summary>
    public float MotionTolerance { get; set; }

    /// <summary>When it was made, in real seconds.</summary>
    public double Time { get; set; }

    /// <summary>The card that paints the picture, and paints all of it. Null where the processor does it.</summary>
    public GRRecordingContext? Card { get; set; }

    /// <summary>An empty sheet.</summary>
    public void Begin()
    {
        RestoreToCount(1);
        ResetMatrix();
        strokes.Clear();
        parts.Clear();
        frames.Clear();
        groupEnds.Clear();
        (StateHash, MotionTolerance) = (0, step);
    }

    /// <summary>What follows is drawn by this visual or element, on the canvas that this gives.</summary>
    /// <param name="who">The visual or element.</param>
    /// <param name="isNoted">Whether it draws only what is noted here.</param>
    public SKCanvas Open(object who, bool isNoted)
    {
        (owner, first, veil, isKnown) = (who, strokes.Count, StateHash, isNoted);
        // With a graphics card the whole picture is painted anyway, so it does not matter where this lies.
        if (isNoted || Card is not null) return this;
        // It has noted nothing itself, so a recording has to tell at least where it lies.
        unknown = recorder.BeginRecording(SKRect.Create(size.Width, size.Height), useRTree: true);
        unknown.ClipRect(DeviceClipBounds);
        unknown.SetMatrix(TotalMatrix);
        return unknown;
    }

    public void Close()
    {
        (StateHash, MotionTolerance) = (veil, step);
        var place = SKRectI.Empty;
        if (unknown is not null)
        {
            using var drawn = recorder.EndRecording();
            place = Inside(drawn.CullRect);
            unknown = null;
            parts.Add(new DisplayListItem(owner, first, 0, place, IsNoted: false));
            return;
        }
        for (var i = first; i < strokes.Count; i++) place = Join(place, strokes[i].Bounds);
        parts.Add(new DisplayListItem(owner, first, strokes.Count - first, isKnown ? place : SKRectI.Create(size), isKnown));
    }

    public void EndGroup() => groupEnds.Add(parts.Count);

    /// <summary>Notes one thing that would be painted.</summary>
    /// <param name="box">All that it covers, in the units in which it is drawn.</param>
    /// <param name="look">Differs when it looks different. Where it lies need not be in it.</param>
    /// <param name="opacity">From 0 to 1.</param>
    /// <param name="isSolid">Whether it covers whole pixels, and nothing shines through.</param>
    /// <param name="spot">Where it stands; without a word, its upper left corner.</param>
    public void Record(SKRect box, int look, float opacity = 1, bool isSolid = false, SKPoint? spot = null)
    {
        var matrix = TotalMatrix;
        var around = matrix.MapRect(box);
        // Smooth edges reach over into the next pixel.
        var place = Inside(isSolid ? around : SKRect.Inflate(around, 1, 1));
        if (place.IsEmpty) return;
        var at = spot ?? around.Location;
        strokes.Add(new DrawCommand(HashCode.Combine(look, matrix, StateHash, opacity), place, new SKPointI((int)PixelSnapping.At(at.X), (int)PixelSnapping.At(at.Y)),
            (byte)Math.Clamp(opacity * 255, 0, 255), isSolid && StateHash == 0, MotionTolerance));
    }

    /// <summary>Notes how far the canvas reaches here, since what follows is drawn by that.</summary>
    public void NoteFrame() => frames.Add(DeviceClipBounds);

    /// <summary>What follows is seen only inside this box.</summary>
    public void NoteWindow(SKRect box, float rounding)
    {
        NoteFrame();
        StateHash = HashCode.Combine(StateHash, TotalMatrix, box, rounding);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing) recorder.Dispose();
        base.Dispose(disposing);
    }

    private SKRectI Inside(SKRect pixels)
    {
        // What is everywhere has no place in whole numbers.
        pixels.Intersect(SKRect.Create(size.Width, size.Height));
        var place = SKRectI.Ceiling(pixels, true);
        return SKRectI.Intersect(place, DeviceClipBounds);
    }

    private static SKRectI Join(SKRectI one, SKRectI other) => one.IsEmpty ? other : SKRectI.Union(one, other);
}
