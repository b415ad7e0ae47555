using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Saves CPU: repaints only the pixels that changed since the last frame, found by comparing two display lists, and lowers the frame rate
/// when nothing moves fast. With a GPU, which always repaints everything, it skips identical frames.
/// </summary>
internal sealed class IncrementalRenderer(Display display, Clock clock) : IDisposable
{
    /// <summary>Seconds of full frame rate after a fast movement.</summary>
    private const double ActiveTime = 0.15;

    /// <summary>Seconds of full frame rate after input. Longer, because the game may react with a delay.</summary>
    private const double ActiveTimeAfterInput = 0.5;

    /// <summary>Minimum time between two display lists that are compared to measure slow motion, in seconds.</summary>
    private const double MinReferenceAge = 0.03;

    /// <summary>
    /// With a GPU, the minimum time between two display lists that are compared. Without one, between two frames with ambient motion.
    /// </summary>
    public const double AmbientInterval = 0.063;

    /// <summary>
    /// Seconds between two frames when idle. Slightly longer than <see cref="AmbientInterval"/>: frame times vary, and each of these frames
    /// has to show ambient motion.
    /// </summary>
    private const double IdleInterval = 1 / 15.0;

    /// <summary>
    /// Seconds between two frames when something moves fast, but there was no input for long. It is multiplied by how much the ambient
    /// clock has slowed down: at its slowest, this gives 24 frames a second.
    /// </summary>
    private const double MovingInterval = 0.056;

    /// <summary>From this frame time on, in seconds, there is enough time to repaint fast puppets for every frame.</summary>
    private const float LongFrame = 0.025f;

    /// <summary>If a larger share of the window changes, as when the camera moves, the whole window is repainted.</summary>
    private const double MaxPartialCoverage = 0.6;

    /// <summary>
    /// Seconds without comparing frames after a fast change of most of the window. They would be repainted completely anyway.
    /// </summary>
    private const double FullRepaintTime = 0.2;

    private readonly FrameDiff frameDiff = new();
    private readonly FrameDiff motionDiff = new();
    private readonly Stack<DisplayList> pool = new();
    private readonly List<PuppetBitmapCache> puppetCaches = [];
    private DisplayList? displayList;
    private DisplayList? previous;
    private DisplayList? reference;
    private SKCanvas? lastCanvas;
    private SKCanvas? partialCanvas;
    private double activeUntil;
    private double inputUntil;
    private double fullRepaintUntil;
    private double referenceTime;
    private bool isRecorded;
    private int nextItem;
    private int nextGroup;

    /// <summary>Whether nothing moves fast, so that a lower frame rate looks as smooth.</summary>
    public bool IsIdle { get; private set; }

    /// <summary>
    /// Number of seconds for which a frame may stay on the screen if there is no input; 0 for the full frame rate. After a long time
    /// without input, the frame rate is reduced even while something moves fast.
    /// </summary>
    public double IdleFrameTime => IsIdle ? IdleInterval / clock.Ambient.MotionSpeed
        : clock.Ambient.IsSlowingDown ? MovingInterval * (1 - clock.Ambient.Speed) : 0;

    /// <summary>
    /// Returns how much farther things may move between two frames this many seconds apart than at the idle frame rate, without a visible
    /// jump. Without this, a slow computer, where everything moves far between two frames, would never count as idle.
    /// </summary>
    public static float MotionScaleFor(double seconds) => (float)Math.Max(1, seconds / AmbientInterval);

    /// <summary>Restores the full frame rate and the full speed of ambient motion. Must be called on input.</summary>
    public void Touch()
    {
        EndIdle();
        inputUntil = activeUntil = clock.RealTime + ActiveTimeAfterInput;
        clock.Ambient.Reset();
    }

    /// <summary>Restores the full frame rate, because something begins to move.</summary>
    public void EndIdle()
    {
        IsIdle = false;
        activeUntil = Math.Max(activeUntil, clock.RealTime + ActiveTime);
        Recycle(ref reference);
    }

    /// <summary>Discards the recorded frames, because the frame on the screen was painted without this class.</summary>
    public void Forget()
    {
        EndIdle();
        Recycle(ref previous);
        Recycle(ref displayList);
        (lastCanvas, isRecorded) = (null, false);
    }

    /// <summary>Paints the next frame on a canvas that still holds the previous one.</summary>
    /// <param name="canvas">The canvas of the window.</param>
    /// <param name="paint">Draws the whole frame on any canvas.</param>
    /// <returns>The repainted areas, or null if everything was repainted.</returns>
    public IReadOnlyList<SKRectI>? Paint(SKCanvas canvas, Action<SKCanvas> paint)
    {
        isRecorded = clock.RealTime >= fullRepaintUntil;
        if (!isRecorded)
        {
            Recycle(ref displayList);
            paint(canvas);
            return null;
        }
        RecordFrame(paint, gpu: null);
        var isComparable = previous is not null && frameDiff.Find(previous, displayList!);
        if (isComparable) clock.Ambient.ReportMotion(frameDiff.Speed);
        UpdateIdleState(isComparable && frameDiff.HasFastMotion);
        var isComplete = !isComparable || canvas != lastCanvas || frameDiff.Coverage > MaxPartialCoverage;
        if (isComparable && frameDiff.Coverage > MaxPartialCoverage && frameDiff.HasFastMotion)
            fullRepaintUntil = clock.RealTime + FullRepaintTime;
        lastCanvas = canvas;
        if (!isComplete)
        {
            if (frameDiff.Areas.Count > 0) PaintChanged(canvas, paint);
            return frameDiff.Areas;
        }
        paint(canvas);
        return null;
    }

    /// <summary>
    /// Returns whether a GPU, which repaints everything, has to paint the next frame. If not, the frame on the screen looks the same and
    /// must stay there: a GPU has several buffers, and the next one may hold an older frame.
    /// </summary>
    public bool MustPaint(SKCanvas canvas, Action<SKCanvas> paint)
    {
        var (wasIdle, isNewCanvas) = (IsIdle, canvas != lastCanvas);
        lastCanvas = canvas;
        if (!IsIdle && clock.RealTime < activeUntil)
        {
            // Discard the old recording: it is too old to measure speed with.
            Recycle(ref displayList);
            return true;
        }
        if (!IsIdle && displayList is not null && clock.RealTime < referenceTime + AmbientInterval) return true;
        referenceTime = clock.RealTime;
        RecordFrame(paint, canvas.Context);
        IsIdle = previous is not null && frameDiff.Find(previous, displayList!) && !frameDiff.HasFastMotion;
        if (previous is not null) clock.Ambient.ReportMotion(frameDiff.Speed);
        if (previous is not null && !IsIdle) EndIdle();
        return !wasIdle || !IsIdle || isNewCanvas || frameDiff.Areas.Count > 0;
    }

    /// <summary>Prepares the next bitmaps of the puppets. Must be called when the frame is on the screen.</summary>
    public void End()
    {
        var (hasTime, isFast) = (clock.RealDelta > LongFrame, false);
        foreach (var cache in puppetCaches)
        {
            // Slow puppets wait for the next ambient frame. After input, any puppet may begin to move fast, so check them all.
            if (!display.IsAmbientFrame && cache.LimbSpeed <= 1 && clock.RealTime >= inputUntil) continue;
            cache.PrepareNext(display.IsAmbientFrame || hasTime, IsIdle || hasTime);
            if (cache.LimbSpeed > 1) isFast = true;
            else clock.Ambient.ReportMotion(cache.LimbSpeed);
        }
        puppetCaches.Clear();
        if (isFast) EndIdle();
    }

    /// <summary>
    /// Prepares the next bitmap of a puppet. If the frame is drawn twice (recorded, then painted), this waits until it is on the screen,
    /// because both passes need the current bitmap.
    /// </summary>
    public void PrepareNext(PuppetBitmapCache cache)
    {
        if (isRecorded) puppetCaches.Add(cache);
        else cache.PrepareNext();
    }

    /// <summary>
    /// Begins the item of a visual or element. Returns the canvas to draw it on, or null if nothing has changed there and it can be
    /// skipped.
    /// </summary>
    /// <param name="canvas">The canvas to draw on.</param>
    /// <param name="owner">The visual or element.</param>
    /// <param name="isRecordable">Whether a display list records everything that it draws.</param>
    public SKCanvas? Open(SKCanvas canvas, object owner, bool isRecordable)
    {
        if (canvas == displayList) return displayList.Open(owner, isRecordable);
        if (canvas != partialCanvas) return canvas;
        var item = nextItem < displayList!.Items.Count ? displayList.Items[nextItem++] : default;
        return item.Owner == owner && !frameDiff.Intersects(displayList, item) ? null : canvas;
    }

    /// <summary>
    /// Returns whether a whole overlay can be skipped because nothing has changed there. Must be called once for each overlay, in drawing
    /// order.
    /// </summary>
    public bool CanSkip(SKCanvas canvas)
    {
        if (canvas != partialCanvas || nextGroup >= displayList!.GroupEnds.Count) return false;
        var end = displayList.GroupEnds[nextGroup++];
        for (var i = nextItem; i < end; i++)
        {
            if (frameDiff.Intersects(displayList, displayList.Items[i])) return false;
        }
        nextItem = end;
        return true;
    }

    /// <summary>
    /// Records where the items of an overlay end, so that <see cref="CanSkip(SKCanvas)"/> can skip all of them. Must be called after each
    /// overlay.
    /// </summary>
    public void EndGroup(SKCanvas canvas)
    {
        if (canvas == displayList) displayList.EndGroup();
    }

    /// <summary>Returns whether a box, in units of the canvas, can be skipped because none of its pixels has to be repainted.</summary>
    public bool CanSkip(SKCanvas canvas, SKRect box) =>
        canvas == partialCanvas && !frameDiff.Intersects(SKRectI.Ceiling(canvas.TotalMatrix.MapRect(box), true));

    public void Close(SKCanvas canvas)
    {
        if (canvas == displayList) displayList.Close();
    }

    public void Dispose()
    {
        Forget();
        while (pool.TryPop(out var list)) list.Dispose();
        frameDiff.Dispose();
        motionDiff.Dispose();
    }

    /// <summary>Clears a reference to a display list. If no other field uses the list, it is emptied and reused.</summary>
    private void Recycle(ref DisplayList? list)
    {
        var released = list;
        list = null;
        if (released is null || released == displayList || released == previous || released == reference) return;
        // Empty it now, or its items would keep the objects of an unloaded scene alive.
        released.Begin();
        pool.Push(released);
    }

    private void RecordFrame(Action<SKCanvas> paint, GRRecordingContext? gpu)
    {
        Recycle(ref previous);
        previous = displayList;
        while (pool.TryPop(out displayList) && displayList.Size != display.Size) displayList.Dispose();
        // The tolerance is in pixels, so it grows with the window.
        displayList ??= new DisplayList(display.Size, MathF.Max(1, MathF.Ceiling(display.CanvasScale)));
        displayList.Begin();
        (displayList.Gpu, displayList.Time) = (gpu, clock.RealTime);
        paint(displayList);
    }

    /// <summary>
    /// Updates <see cref="IsIdle"/>. Slow motion can't be measured between consecutive frames, because positions are whole pixels. So this
    /// compares with a reference that is at least <see cref="MinReferenceAge"/> old.
    /// </summary>
    private void UpdateIdleState(bool isFast)
    {
        if (isFast)
        {
            EndIdle();
        }
        else if (!IsIdle && clock.RealTime >= activeUntil)
        {
            if (reference is null)
            {
                (reference, referenceTime) = (displayList, clock.RealTime);
            }
            else if (clock.RealTime >= referenceTime + MinReferenceAge)
            {
                IsIdle = motionDiff.Find(reference, displayList!) && !motionDiff.HasFastMotion;
                if (!IsIdle) EndIdle();
                else Recycle(ref reference);
            }
        }
    }

    private void PaintChanged(SKCanvas canvas, Action<SKCanvas> paint)
    {
        canvas.Save();
        canvas.ClipRegion(frameDiff.Region);
        (partialCanvas, nextItem, nextGroup) = (canvas, 0, 0);
        try
        {
            paint(canvas);
        }
        finally
        {
            partialCanvas = null;
            canvas.Restore();
        }
    }
}
