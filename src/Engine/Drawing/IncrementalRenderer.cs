using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Lets the computer rest while the game rests. Each picture is the one before, with only those pixels painted again on which something has
/// changed; what that is, two sketches tell. As long as the child does nothing and nothing goes anywhere, fewer pictures will do.
/// </summary>
internal sealed class IncrementalRenderer(Display display, Clock clock) : IDisposable
{
    /// <summary>Seconds after a movement in which there are as many pictures as the screen shows.</summary>
    private const double Wakefulness = 0.15;

    /// <summary>The same after a touch, which may be answered a little later.</summary>
    private const double WakefulnessAfterTouch = 0.5;

    /// <summary>Two sketches that tell how fast things move lie at least so many seconds apart.</summary>
    private const double BetweenLooks = 0.03;

    /// <summary>The same on a card. It is also the time between two pictures while the game rests.</summary>
    public const double BetweenPictures = 0.063;

    /// <summary>How many seconds a picture of a game at rest stays: a little longer than that, since frames don't come at exact times.</summary>
    private const double RestingPause = 1 / 15.0;

    /// <summary>The same without any wind, while something moves. Where there is the least, this gives 24 pictures a second.</summary>
    private const double MovingPause = 0.056;

    /// <summary>The length of a frame in seconds that leaves time to paint puppets that move fast anew for each picture.</summary>
    private const float FewPictures = 0.025f;

    /// <summary>Where more of the window changes, as when the camera moves, it is painted whole, and for so many seconds not looked at.</summary>
    private const double Most = 0.6;
    private const double WholeTime = 0.2;

    private readonly FrameDiff frameDiff = new();
    private readonly FrameDiff movements = new();
    private readonly Stack<DisplayList> used = new();
    private readonly List<PuppetBitmapCache> prints = [];
    private DisplayList? displayList;
    private DisplayList? before;
    private DisplayList? reference;
    private SKCanvas? lastCanvas;
    private SKCanvas? retouched;
    private double awakeUntil;
    private double touchedUntil;
    private double wholeUntil;
    private double referred;
    private bool isSketched;
    private int next;
    private int nextGroup;

    /// <summary>Whether nothing moves that an eye would follow, so that fewer pictures show the same.</summary>
    public bool IsIdle { get; private set; }

    /// <summary>
    /// How many seconds a picture may stay on the screen, if nobody does anything. When nobody has for long, fewer pictures will do even for what
    /// an eye follows.
    /// </summary>
    public double IdleFrameTime => IsIdle ? RestingPause / clock.Ambient.MotionSpeed : clock.Ambient.IsDropping ? MovingPause * (1 - clock.Ambient.Speed) : 0;

    /// <summary>
    /// How much farther things may go in so many seconds than in one picture of a game at rest, without being seen to jump. On a slow
    /// computer all goes far from one picture to the next, and it needs the rest most.
    /// </summary>
    public static float PaceOf(double seconds) => (float)Math.Max(1, seconds / BetweenPictures);

    /// <summary>The child does something.</summary>
    public void Touch()
    {
        Wake();
        touchedUntil = awakeUntil = clock.RealTime + WakefulnessAfterTouch;
        clock.Ambient.Reset();
    }

    /// <summary>Something begins to move.</summary>
    public void Wake()
    {
        IsIdle = false;
        awakeUntil = Math.Max(awakeUntil, clock.RealTime + Wakefulness);
        PutAway(ref reference);
    }

    /// <summary>Forgets the picture before, since the one on the screen was painted without this class.</summary>
    public void Forget()
    {
        Wake();
        PutAway(ref before);
        PutAway(ref displayList);
        (lastCanvas, isSketched) = (null, false);
    }

    /// <summary>Paints the next picture on a canvas that still holds the one before.</summary>
    /// <param name="canvas">Where to paint.</param>
    /// <param name="paint">Draws all of it, on any canvas.</param>
    /// <returns>The pixels that were painted, or null when it was all of them.</returns>
    public IReadOnlyList<SKRectI>? Paint(SKCanvas canvas, Action<SKCanvas> paint)
    {
        isSketched = clock.RealTime >= wholeUntil;
        if (!isSketched)
        {
            PutAway(ref displayList);
            paint(canvas);
            return null;
        }
        MakeSketch(paint, card: null);
        var isKnown = before is not null && frameDiff.Find(before, displayList!);
        if (isKnown) clock.Ambient.ReportMotion(frameDiff.Speed);
        LookWhetherToRest(isKnown && frameDiff.HasFastMotion);
        var isWhole = !isKnown || canvas != lastCanvas || frameDiff.Coverage > Most;
        if (isKnown && frameDiff.Coverage > Most && frameDiff.HasFastMotion) wholeUntil = clock.RealTime + WholeTime;
        lastCanvas = canvas;
        if (!isWhole)
        {
            if (frameDiff.Places.Count > 0) PaintChanged(canvas, paint);
            return frameDiff.Places;
        }
        paint(canvas);
        return null;
    }

    /// <summary>
    /// Whether a card, which paints each picture whole, has to paint the next one. If not, the one on the screen shows the same, and must stay
    /// there: a card has more than one canvas, and the next may hold an older picture.
    /// </summary>
    public bool MustPaint(SKCanvas canvas, Action<SKCanvas> paint)
    {
        var (wasResting, isLost) = (IsIdle, canvas != lastCanvas);
        lastCanvas = canvas;
        if (!IsIdle && clock.RealTime < awakeUntil)
        {
            // How far things go in so long a time doesn't tell how fast they are.
            PutAway(ref displayList);
            return true;
        }
        if (!IsIdle && displayList is not null && clock.RealTime < referred + BetweenPictures) return true;
        referred = clock.RealTime;
        MakeSketch(paint, canvas.Context);
        IsIdle = before is not null && frameDiff.Find(before, displayList!) && !frameDiff.HasFastMotion;
        if (before is not null) clock.Ambient.ReportMotion(frameDiff.Speed);
        if (before is not null && !IsIdle) Wake();
        return !wasResting || !IsIdle || isLost || frameDiff.Places.Count > 0;
    }

    /// <summary>To be called when the picture is on the screen.</summary>
    public void End()
    {
        var (hasTime, isFast) = (clock.RealDelta > FewPictures, false);
        foreach (var cache in prints)
        {
            // After a touch anyone may begin to move.
            if (!display.IsAmbientFrame && cache.Haste <= 1 && clock.RealTime >= touchedUntil) continue;
            cache.GoOn(display.IsAmbientFrame || hasTime, IsIdle || hasTime);
            if (cache.Haste > 1) isFast = true;
            else clock.Ambient.ReportMotion(cache.Haste);
        }
        prints.Clear();
        if (isFast) Wake();
    }

    /// <summary>Has the next picture of a puppet painted, when this one is on the screen if it is drawn more than once until then.</summary>
    public void GoOn(PuppetBitmapCache cache)
    {
        if (isSketched) prints.Add(cache);
        else cache.GoOn();
    }

    /// <summary>What comes now is drawn by this visual or element. Null when it need not be drawn, since nothing has changed there.</summary>
    /// <param name="canvas">Where it would be drawn.</param>
    /// <param name="who">The visual or element.</param>
    /// <param name="isNoted">Whether a sketch notes all that it draws.</param>
    public SKCanvas? Open(SKCanvas canvas, object who, bool isNoted)
    {
        if (canvas == displayList) return displayList.Open(who, isNoted);
        if (canvas != retouched) return canvas;
        var item = next < displayList!.Parts.Count ? displayList.Parts[next++] : default;
        return item.Owner == who && !frameDiff.Intersects(displayList, item) ? null : canvas;
    }

    /// <summary>Whether a canvas of the interface need not be drawn at all, since nothing has changed where it lies.</summary>
    public bool CanSkip(SKCanvas canvas)
    {
        if (canvas != retouched || nextGroup >= displayList!.GroupEnds.Count) return false;
        var end = displayList.GroupEnds[nextGroup++];
        for (var i = next; i < end; i++)
        {
            if (frameDiff.Intersects(displayList, displayList.Parts[i])) return false;
        }
        next = end;
        return true;
    }

    /// <summary>To be called when a canvas of the interface has been drawn.</summary>
    public void EndGroup(SKCanvas canvas)
    {
        if (canvas == displayList) displayList.EndGroup();
    }

    /// <summary>Whether nothing of a picture has to be painted that lies there, in the units of the canvas.</summary>
    public bool CanSkip(SKCanvas canvas, SKRect box) =>
        canvas == retouched && !frameDiff.Intersects(SKRectI.Ceiling(canvas.TotalMatrix.MapRect(box), true));

    public void Close(SKCanvas canvas)
    {
        if (canvas == displayList) displayList.Close();
    }

    public void Dispose()
    {
        Forget();
        while (used.TryPop(out var one)) one.Dispose();
        frameDiff.Dispose();
        movements.Dispose();
    }

    /// <summary>Its sheet serves again, unless it is still needed for something else.</summary>
    private void PutAway(ref DisplayList? one)
    {
        var gone = one;
        one = null;
        if (gone is null || gone == displayList || gone == before || gone == reference) return;
        // It must not keep a scene alive that is long gone.
        gone.Begin();
        used.Push(gone);
    }

    private void MakeSketch(Action<SKCanvas> paint, GRRecordingContext? card)
    {
        PutAway(ref before);
        before = displayList;
        while (used.TryPop(out displayList) && displayList.Size != display.Size) displayList.Dispose();
        // On a large window everything is farther from everything else.
        displayList ??= new DisplayList(display.Size, MathF.Max(1, MathF.Ceiling(display.CanvasScale)));
        displayList.Begin();
        (displayList.Card, displayList.Time) = (card, clock.RealTime);
        paint(displayList);
    }

    /// <summary>Where things go slowly, two pictures that follow each other at once don't tell how slowly.</summary>
    private void LookWhetherToRest(bool isFast)
    {
        if (isFast)
        {
            Wake();
        }
        else if (!IsIdle && clock.RealTime >= awakeUntil)
        {
            if (reference is null)
            {
                (reference, referred) = (displayList, clock.RealTime);
            }
            else if (clock.RealTime >= referred + BetweenLooks)
            {
                IsIdle = movements.Find(reference, displayList!) && !movements.HasFastMotion;
                if (!IsIdle) Wake();
                else PutAway(ref reference);
            }
        }
    }

    private void PaintChanged(SKCanvas canvas, Action<SKCanvas> paint)
    {
        canvas.Save();
        canvas.ClipRegion(frameDiff.Region);
        (retouched, next, nextGroup) = (canvas, 0, 0);
        try
        {
            paint(canvas);
        }
        finally
        {
            retouched = null;
            canvas.Restore();
        }
    }
}
