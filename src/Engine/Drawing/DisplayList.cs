using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A canvas that records draw commands instead of painting. All drawing code runs on it as on any canvas, but calls <see cref="Record"/>
/// where it would paint pixels. <see cref="FrameDiff"/> compares two recordings to find what has changed.
/// </summary>
/// <param name="size">The size of the frame in pixels.</param>
/// <param name="motionTolerance">The default for <see cref="MotionTolerance"/>.</param>
internal sealed class DisplayList(SKSizeI size, float motionTolerance) : SKNoDrawCanvas(size.Width, size.Height)
{
    private readonly List<DrawCommand> commands = [];
    private readonly List<DisplayListItem> items = [];
    private readonly List<SKRectI> clips = [];
    private readonly List<int> groupEnds = [];
    private readonly SKPictureRecorder recorder = new();
    private SKCanvas? unrecordedCanvas;
    private object currentOwner = null!;
    private int firstCommand;
    private int savedStateHash;
    private bool isItemRecordable;

    public SKSizeI Size => size;

    public IReadOnlyList<DrawCommand> Commands => commands;

    public IReadOnlyList<DisplayListItem> Items => items;

    /// <summary>Clip bounds on which drawing code depends; see <see cref="RecordClip"/>.</summary>
    public IReadOnlyList<SKRectI> Clips => clips;

    /// <summary>For each overlay, in drawing order, the index after its last item.</summary>
    public IReadOnlyList<int> GroupEnds => groupEnds;

    /// <summary>
    /// Hash of everything that changes the appearance of the following commands, such as the opacity of a group. <see cref="Close"/>
    /// restores the value from before the item.
    /// </summary>
    public int StateHash { get; set; }

    /// <summary>
    /// Number of pixels by which the following commands can move between two frames without a visible jump. <see cref="Close"/> resets it
    /// to the default.
    /// </summary>
    public float MotionTolerance { get; set; }

    /// <summary>When the frame was recorded, in real seconds.</summary>
    public double Time { get; set; }

    /// <summary>The GPU context that paints the frame, always completely. Null for software rendering.</summary>
    public GRRecordingContext? Gpu { get; set; }

    /// <summary>Clears the list for a new recording.</summary>
    public void Begin()
    {
        RestoreToCount(1);
        ResetMatrix();
        commands.Clear();
        items.Clear();
        clips.Clear();
        groupEnds.Clear();
        (StateHash, MotionTolerance) = (0, motionTolerance);
    }

    /// <summary>Begins the item of a visual or element. Returns the canvas to draw it on.</summary>
    /// <param name="owner">The visual or element.</param>
    /// <param name="isRecordable">Whether it calls <see cref="Record"/> for everything that it draws.</param>
    public SKCanvas Open(object owner, bool isRecordable)
    {
        (currentOwner, firstCommand, savedStateHash, isItemRecordable) = (owner, commands.Count, StateHash, isRecordable);
        // A GPU repaints the whole frame anyway, so the bounds don't matter.
        if (isRecordable || Gpu is not null) return this;
        // The owner does not call Record for everything, so find its bounds by recording what it paints.
        unrecordedCanvas = recorder.BeginRecording(SKRect.Create(size.Width, size.Height), useRTree: true);
        unrecordedCanvas.ClipRect(DeviceClipBounds);
        unrecordedCanvas.SetMatrix(TotalMatrix);
        return unrecordedCanvas;
    }

    public void Close()
    {
        (StateHash, MotionTolerance) = (savedStateHash, motionTolerance);
        var bounds = SKRectI.Empty;
        if (unrecordedCanvas is not null)
        {
            using var drawn = recorder.EndRecording();
            bounds = ClipToFrame(drawn.CullRect);
            unrecordedCanvas = null;
            items.Add(new DisplayListItem(currentOwner, firstCommand, 0, bounds, IsRecorded: false));
            return;
        }
        for (var i = firstCommand; i < commands.Count; i++) bounds = Union(bounds, commands[i].Bounds);
        items.Add(new DisplayListItem(
            currentOwner, firstCommand, commands.Count - firstCommand, isItemRecordable ? bounds : SKRectI.Create(size), isItemRecordable));
    }

    public void EndGroup() => groupEnds.Add(items.Count);

    /// <summary>Records one draw command.</summary>
    /// <param name="box">Everything that it covers, in units of the canvas.</param>
    /// <param name="appearance">Hash of its appearance. The position need not be part of it.</param>
    /// <param name="opacity">From 0 to 1.</param>
    /// <param name="isSolid">Whether it covers whole pixels and is fully opaque.</param>
    /// <param name="spot">Its position, to measure how fast it moves. By default the upper left corner of the box.</param>
    public void Record(SKRect box, int appearance, float opacity = 1, bool isSolid = false, SKPoint? spot = null)
    {
        var matrix = TotalMatrix;
        var around = matrix.MapRect(box);
        // Antialiased edges reach into the next pixel.
        var bounds = ClipToFrame(isSolid ? around : SKRect.Inflate(around, 1, 1));
        if (bounds.IsEmpty) return;
        var at = spot ?? around.Location;
        commands.Add(new DrawCommand(HashCode.Combine(appearance, matrix, StateHash, opacity), bounds,
            new SKPointI((int)PixelSnapping.At(at.X), (int)PixelSnapping.At(at.Y)),
            (byte)Math.Clamp(opacity * 255, 0, 255), isSolid && StateHash == 0, MotionTolerance));
    }

    /// <summary>
    /// Records the current clip bounds, on which the following drawing code depends, so that they stay the same when only a part of the
    /// frame is repainted.
    /// </summary>
    public void RecordClip() => clips.Add(DeviceClipBounds);

    /// <summary>Records that a rounded box clips the following commands.</summary>
    public void RecordRoundedClip(SKRect box, float rounding)
    {
        RecordClip();
        StateHash = HashCode.Combine(StateHash, TotalMatrix, box, rounding);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing) recorder.Dispose();
        base.Dispose(disposing);
    }

    private SKRectI ClipToFrame(SKRect pixels)
    {
        // Clip first: infinite bounds can't be converted to integers.
        pixels.Intersect(SKRect.Create(size.Width, size.Height));
        var bounds = SKRectI.Ceiling(pixels, true);
        return SKRectI.Intersect(bounds, DeviceClipBounds);
    }

    private static SKRectI Union(SKRectI one, SKRectI other) => one.IsEmpty ? other : SKRectI.Union(one, other);
}
