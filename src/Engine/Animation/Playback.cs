namespace Pawnhollow.Engine;

/// <summary>A clip while it is played: how far it is, who waits for its end, and what it still has to call.</summary>
internal sealed class Playback
{
    /// <summary>No walk takes longer, however many squares it has, unless its hops would become too hasty.</summary>
    private const float LongestWay = 2;

    private const float ShortestHop = 0.2f;

    private readonly WaitScheduler waitScheduler;
    private readonly Action<float>[] tracks;
    private readonly ClipSegment[] route;
    private readonly int squares;
    private readonly Action<float>? carry;
    private readonly List<WaitTicket> waiters = [];
    private int stretch;
    private bool isAtStart = true;

    public Playback(Clip clip, GameObject root, WaitScheduler waitScheduler, int squares = 1, Action<float>? carry = null)
    {
        Clip = clip;
        this.waitScheduler = waitScheduler;
        this.squares = squares;
        this.carry = carry;
        tracks = [.. clip.Tracks.Select(track => track.On(root))];
        route = clip.JumpTiming?.Route(clip.Length, squares) ?? [new ClipSegment(0, clip.Length)];
        Length = route.Sum(part => (part.To - part.From) / part.Speed);
        if (squares <= 1 || Length <= LongestWay) return;
        SpeedFactor = Length / LongestWay;
        if (clip.JumpTiming?.Repeat is var (from, to)) SpeedFactor = Math.Clamp((to - from) / ShortestHop, 1, SpeedFactor);
        Length /= SpeedFactor;
    }

    public Clip Clip { get; }

    /// <summary>How many seconds it takes.</summary>
    public float Length { get; }

    /// <summary>How much faster than written, so that a long way ends in time; its hops are lower by as much.</summary>
    public float SpeedFactor { get; } = 1;

    /// <summary>The time in the clip.</summary>
    public float Time { get; private set; }

    /// <summary>It came to its end once, even if it goes on in a loop.</summary>
    public bool HasPlayed { get; private set; }

    /// <summary>It is over and rests in its last pose.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>Something else is played in its place.</summary>
    public bool WasCancelled { get; private set; }

    /// <summary>Waits for the end of the clip. True when it got there, false when it was left before.</summary>
    public async Task<bool> End()
    {
        if (!HasPlayed && !WasCancelled) await waitScheduler.Told(waiters);
        return HasPlayed;
    }

    /// <summary>Goes on by some seconds and calls the moments on the way, in order. Returns what is left of them after its end.</summary>
    public double Advance(double seconds, Action<ClipEvent> call)
    {
        seconds *= SpeedFactor;
        while (!WasCancelled && !HasEnded)
        {
            var part = route[stretch];
            var next = Math.Min(Time + seconds * part.Speed, part.To);
            seconds = Math.Max(0, seconds - (next - Time) / part.Speed);
            if (!Call((float)next, call)) return 0;
            if (next < part.To) return 0;
            if (stretch < route.Length - 1)
            {
                if (route[++stretch].From < Time) JumpBack(route[stretch].From);
            }
            else Finish();
        }
        return seconds / SpeedFactor;
    }

    /// <summary>Shows everything but puppets as it is at this time.</summary>
    public void Show()
    {
        foreach (var track in tracks) track(Time);
        carry?.Invoke(HasPlayed ? 1 : Clip.JumpTiming?.Share(Time, stretch, squares) ?? Time / Clip.Length);
    }

    /// <summary>To its last pose, without calling anything; a loop to a part of its cycle.</summary>
    public void Skip(float cycle = 0)
    {
        isAtStart = false;
        stretch = route.Length - 1;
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

    /// <summary>Callers that wait for its end go on in this frame.</summary>
    public void Release()
    {
        foreach (var waiter in waiters) waitScheduler.EndSoon(waiter);
        waiters.Clear();
    }

    /// <summary>Calls what lies between the time and the next. False when one of the called put an end to this clip.</summary>
    private bool Call(float next, Action<ClipEvent> call)
    {
        var (from, inclusive) = (Time, isAtStart);
        Time = next;
        isAtStart = false;
        for (var i = 0; i < Clip.Events.Count; i++)
        {
            var moment = Clip.Events[i];
            if (moment.Time < from || moment.Time > next || moment.Time == from && !inclusive) continue;
            call(moment);
            if (WasCancelled) return false;
        }
        return true;
    }

    /// <summary>At the end: once more from the loop time, or over.</summary>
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
