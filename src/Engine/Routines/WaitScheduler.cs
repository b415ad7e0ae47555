using System.Collections.Concurrent;
using System.Diagnostics;

namespace Pawnhollow.Engine;

/// <summary>All that is being waited for in one game, and the order in which it goes on.</summary>
internal sealed class WaitScheduler
{
    /// <summary>So often may a stopped routine catch its stop and wait again before it is left behind for good.</summary>
    private const int MaxWaitsAfterStop = 100;

    private readonly Clock clock;
    private Thread mainThread = Thread.CurrentThread;
    private readonly Stack<PendingWait> free = new();
    private readonly List<Routine> routines = [];
    private readonly List<WaitTicket> several = [];
    private readonly Queue<WaitTicket> soon = new();
    private readonly ConcurrentQueue<(Routine Routine, SendOrPostCallback Callback, object? State)> posted = new();
    private long phase;

    public WaitScheduler(Clock clock, Log log)
    {
        this.clock = clock;
        Log = log;
        Root = new Routine(this, null, "The game");
        routines.Add(Root);
    }

    /// <summary>Owns every wait outside a routine.</summary>
    public Routine Root { get; }

    public Log Log { get; }

    /// <summary>Routines that failed; the log hears of those for which no caller waits at the end of the frame.</summary>
    public List<Routine> UnobservedFailures { get; } = [];

    /// <inheritdoc cref="GameSettings.RunsSynchronously"/>
    public bool WorksInLine { get; init; }

    /// <summary>Whether what waits now belongs to an object that lives on while the game rests.</summary>
    public bool AreInRealTime => Current.Owner is { AreInRealTime: true };

    public bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>
    /// Takes the thread that calls this for the main thread: the one that steps the game, which need not be the one that built it.
    /// </summary>
    public void EnterMainThread() => mainThread = Thread.CurrentThread;

    public ValueTask Frame(CancellationToken token) => Begin(WaitKind.Frame, token, out _);

    public ValueTask EndOfFrame(CancellationToken token) => Begin(WaitKind.EndOfFrame, token, out _);

    public ValueTask Seconds(double seconds, bool real, CancellationToken token)
    {
        real |= AreInRealTime;
        var task = Begin(real ? WaitKind.RealSeconds : WaitKind.Seconds, token, out var wait);
        if (wait is not null) wait.Due = (real ? clock.RealTime : clock.Time) + seconds;
        return task;
    }

    public ValueTask Until(Func<bool> condition, CancellationToken token)
    {
        var task = Begin(WaitKind.Condition, token, out var wait);
        if (wait is not null) wait.Condition = condition;
        return task;
    }

    public async Task<bool> Until(Func<bool> condition, double timeout, CancellationToken token)
    {
        var (end, holds) = (clock.RealTime + timeout, false);
        await Until(() => (holds = condition()) || clock.RealTime >= end, token);
        return holds;
    }

    public ValueTask Tween(double seconds, Ease ease, bool real, Action<float> step, CancellationToken token)
    {
        var tween = new TweenStep(seconds, ease, real || AreInRealTime, step);
        if (!token.IsCancellationRequested && !Current.WasStopped) tween.Advance(clock);
        clock.Ambient.ExpectMotion();
        var task = Begin(WaitKind.Tween, token, out var wait);
        if (wait is not null) wait.Tween = tween;
        return task;
    }

    /// <summary>For waits that would end at once: they too fail after a stop, and with a token that is already cancelled.</summary>
    public void Check(CancellationToken token)
    {
        if (Current.WasStopped) throw new RoutineStoppedException(Current.ToString());
        token.ThrowIfCancellationRequested();
    }

    /// <summary>A wait that ends when the one who keeps the list says so.</summary>
    public ValueTask Told(List<WaitTicket> list)
    {
        var task = Begin(WaitKind.Signal, default, out var wait);
        if (wait is not null) list.Add(new WaitTicket(wait));
        return task;
    }

    public void Add(Routine routine) => routines.Add(routine);

    public void GiveBack(PendingWait wait) => free.Push(wait);

    public void EndSoon(WaitTicket ticket) => soon.Enqueue(ticket);

    public void Post(Routine routine, SendOrPostCallback callback, object? state) => posted.Enqueue((routine, callback, state));

    /// <summary>Goes once over all waits, in the order in which their routines began.</summary>
    public void Poll(bool endOfFrame)
    {
        phase++;
        ResumeReady();
        var count = routines.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var routine = routines[i];
            routine.Poll(clock, endOfFrame, phase, several);
            if (soon.Count > 0 || !posted.IsEmpty) ResumeReady();
            if (routine.IsRunning) routines[kept++] = routine;
        }
        if (kept < count) routines.RemoveRange(kept, count - kept);
    }

    /// <summary>Lets those go on who wait for something that has just ended.</summary>
    public void ResumeReady()
    {
        while (true)
        {
            if (soon.TryDequeue(out var ticket))
            {
                if (!ticket.IsOpen) continue;
                ticket.Wait.Owner.LetGo(ticket.Wait);
                ticket.Wait.End();
            }
            else if (posted.TryDequeue(out var work))
            {
                Call(work.Routine, work.Callback, work.State);
            }
            else
            {
                return;
            }
        }
    }

    /// <summary>When no frame comes any more: lets only these go on, until they are done or have had their time.</summary>
    public void Finish(IReadOnlyList<Routine> last, TimeSpan timeout)
    {
        var start = Stopwatch.GetTimestamp();
        while (last.Any(routine => routine.IsRunning) && Stopwatch.GetElapsedTime(start) < timeout)
        {
            Thread.Sleep(1);
            // For them a frame has passed, but no time.
            clock.Advance(0);
            phase++;
            // Who goes on may need more of them.
            for (var i = 0; i < last.Count; i++) last[i].Poll(clock, endOfFrame: false, phase, several);
            ResumeReady();
        }
    }

    public void LogUnseenFailures()
    {
        if (UnobservedFailures.Count == 0) return;
        foreach (var routine in UnobservedFailures) routine.LogIfUnseen();
        UnobservedFailures.Clear();
    }

    public void StopAll()
    {
        foreach (var routine in routines.ToArray()) routine.Stop();
        ResumeReady();
        LogUnseenFailures();
    }

    private void Call(Routine routine, SendOrPostCallback callback, object? state)
    {
        try
        {
            routine.Resume(callback.Invoke, state);
        }
        catch (Exception exception)
        {
            Log.Error(exception, routine.ToString());
        }
    }

    private Routine Current => GameSynchronizationContext.Now is { } context && context.Routine.WaitScheduler == this ? context.Routine : Root;

    private ValueTask Begin(WaitKind kind, CancellationToken token, out PendingWait? wait)
    {
        wait = null;
        var owner = Current;
        if (owner.WasStopped && ++owner.WaitsAfterStop <= MaxWaitsAfterStop)
            return ValueTask.FromException(new RoutineStoppedException(owner.ToString()));
        if (token.IsCancellationRequested) return ValueTask.FromCanceled(token);
        wait = free.TryPop(out var used) ? used : new PendingWait(this);
        var task = wait.Begin(owner, kind, clock.Frame, phase, token);
        if (owner.WasStopped) Log.Error($"{owner} was stopped, but catches every stop and goes on. It is left behind where it waits.");
        else owner.Hold(wait);
        return task;
    }
}
