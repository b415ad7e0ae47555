namespace Pawnhollow.Engine;

/// <summary>A clip being played: its position, the routines that wait for its end, and the events still to raise.</summary>
internal sealed class Playback
{
    /// <summary>
    /// Maximum duration of a move in seconds, however many cells it covers, unless a hop would become shorter than <c>ShortestHop</c>.
    /// </summary>
    private const float MaxMoveTime = 2;

    private const float ShortestHop = 0.2f;

    private readonly GameObject gameObject;
    private readonly WaitScheduler waitScheduler;
    private readonly KeyframeCurve? y;
    private readonly ClipSegment[] route;
    private readonly int cells;
    private readonly Action<float>? carry;
    private readonly List<WaitTicket> waits = [];
    private int segment;
    private bool isAtStart = true;

    public Playback(Clip clip, GameObject gameObject, WaitScheduler waitScheduler, int cells = 1, Action<float>? carry = null)
    {
        Clip = clip;
        this.gameObject = gameObject;
        this.waitScheduler = waitScheduler;
        this.cells = cells;
        this.carry = carry;
        y = clip.Y.Count == 0 ? null : new KeyframeCurve(clip.Y, gameObject.Position.Y);
        route = clip.JumpTiming?.Route(clip.Length, cells) ?? [new ClipSegment(0, clip.Length)];
        Length = route.Sum(part => (part.To - part.From) / part.Speed);
        if (cells <= 1 || Length <= MaxMoveTime) return;
        SpeedFactor = Length / MaxMoveTime;
        if (clip.JumpTiming?.Repeat is var (from, to)) SpeedFactor = Math.Clamp((to - from) / ShortestHop, 1, SpeedFactor);
        Length /= SpeedFactor;
    }

    public Clip Clip { get; }

    /// <summary>Duration in seconds.</summary>
    public float Length { get; }

    /// <summary>Speed factor that keeps long moves within the maximum duration. Hops become lower by the same factor.</summary>
    public float SpeedFactor { get; } = 1;

    /// <summary>Current position in the clip, in seconds.</summary>
    public float Time { get; private set; }

    /// <summary>Whether the end was reached at least once; a loop continues after that.</summary>
    public bool HasPlayed { get; private set; }

    /// <summary>Whether the clip is over and keeps its last pose.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>Whether another clip has replaced this one.</summary>
    public bool WasCancelled { get; private set; }

    /// <summary>Waits for the end of the clip or of the first loop. Returns false if the clip is interrupted.</summary>
    public async Task<bool> End()
    {
        if (!HasPlayed && !WasCancelled) await waitScheduler.UntilEnded(waits);
        return HasPlayed;
    }

    /// <summary>Advances the clip and raises the events on the way, in order. Returns the seconds left after its end.</summary>
    public double Advance(double seconds, Action<ClipEvent> call)
    {
        seconds *= SpeedFactor;
        while (!WasCancelled && !HasEnded)
        {
            var part = route[segment];
            var next = Math.Min(Time + seconds * part.Speed, part.To);
            seconds = Math.Max(0, seconds - (next - Time) / part.Speed);
            if (!Call((float)next, call)) return 0;
            if (next < part.To) return 0;
            if (segment < route.Length - 1)
            {
                if (route[++segment].From < Time) JumpBack(route[segment].From);
            }
            else Finish();
        }
        return seconds / SpeedFactor;
    }

    /// <summary>Moves the object to its position at the current time.</summary>
    public void Show()
    {
        if (y is not null) gameObject.Position = gameObject.Position with { Y = y.At(Time) };
        carry?.Invoke(HasPlayed ? 1 : Clip.JumpTiming?.Share(Time, segment, cells) ?? Time / Clip.Length);
    }

    /// <summary>
    /// Skips to the last pose without raising events. A loop skips to <paramref name="cycle"/>, a position from 0 to 1 in its cycle.
    /// </summary>
    public void Skip(float cycle = 0)
    {
        isAtStart = false;
        segment = route.Length - 1;
        Time = Clip.Length;
        HasPlayed = true;
        if (Clip.Loop is { } loop && loop < Clip.Length) Time = loop + cycle * (Clip.Length - loop);
        else HasEnded = true;
    }

    public void Cancel()
    {
        WasCancelled = true;
        Release();
    }

    /// <summary>Ends all waits for the clip in this frame.</summary>
    public void Release()
    {
        foreach (var wait in waits) waitScheduler.ScheduleEnd(wait);
        waits.Clear();
    }

    /// <summary>Raises the events up to <paramref name="next"/>. Returns false if one of them cancelled the clip.</summary>
    private bool Call(float next, Action<ClipEvent> call)
    {
        var (from, inclusive) = (Time, isAtStart);
        Time = next;
        isAtStart = false;
        for (var i = 0; i < Clip.Events.Count; i++)
        {
            var clipEvent = Clip.Events[i];
            if (clipEvent.Time < from || clipEvent.Time > next || clipEvent.Time == from && !inclusive) continue;
            call(clipEvent);
            if (WasCancelled) return false;
        }
        return true;
    }

    /// <summary>Restarts the loop or ends the clip.</summary>
    private void Finish()
    {
        HasPlayed = true;
        Release();
        if (Clip.Loop is { } loop && loop < Clip.Length) JumpBack(loop);
        else HasEnded = true;
    }

    private void JumpBack(float time)
    {
        Time = time;
        isAtStart = true;
    }
}
