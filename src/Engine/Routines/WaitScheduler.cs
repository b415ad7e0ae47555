using System.Collections.Concurrent;
using System.Diagnostics;

namespace Pawnhollow.Engine;

/// <summary>Manages all pending waits of a game, and resumes their routines in a fixed order.</summary>
internal sealed class WaitScheduler
{
    /// <summary>Number of times that a stopped routine may catch the exception and wait again before it is abandoned.</summary>
    private const int MaxWaitsAfterStop = 100;

    private readonly Clock clock;
    private Thread mainThread = Thread.CurrentThread;
    private readonly Stack<PendingWait> pool = new();
    private readonly List<Routine> routines = [];
    private readonly List<WaitTicket> tickets = [];
    private readonly Queue<WaitTicket> ready = new();
    private readonly ConcurrentQueue<(Routine Routine, SendOrPostCallback Callback, object? State)> posted = new();
    private long phase;

    public WaitScheduler(Clock clock, Log log)
    {
        this.clock = clock;
        Log = log;
        Root = new Routine(this, null, "The game");
        routines.Add(Root);
    }

    /// <summary>Owns all waits that begin outside a routine.</summary>
    public Routine Root { get; }

    public Log Log { get; }

    /// <summary>Failed routines. At the end of the frame, those that no caller awaits are logged.</summary>
    public List<Routine> UnobservedFailures { get; } = [];

    /// <inheritdoc cref="GameSettings.RunsSynchronously"/>
    public bool RunsSynchronously { get; init; }

    /// <summary>Whether the current routine continues while the game is paused.</summary>
    public bool IsInRealTime => Current.Owner is { IsInRealTime: true };

    public bool IsMainThread => Thread.CurrentThread == mainThread;

    /// <summary>
    /// Makes the calling thread the main thread. This is the one that steps the game, and not always the one that created it.
    /// </summary>
    public void EnterMainThread() => mainThread = Thread.CurrentThread;

    public ValueTask Frame(CancellationToken token) => Begin(WaitKind.Frame, token, out _);

    public ValueTask EndOfFrame(CancellationToken token) => Begin(WaitKind.EndOfFrame, token, out _);

    public ValueTask Seconds(double seconds, bool real, CancellationToken token)
    {
        real |= IsInRealTime;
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
        var tween = new TweenStep(seconds, ease, real || IsInRealTime, step);
        if (!token.IsCancellationRequested && !Current.WasStopped) tween.Advance(clock);
        clock.Ambient.RequestFrame();
        var task = Begin(WaitKind.Tween, token, out var wait);
        if (wait is not null) wait.Tween = tween;
        return task;
    }

    /// <summary>Throws like a wait if the routine was stopped or the token is cancelled. For calls that return without waiting.</summary>
    public void Check(CancellationToken token)
    {
        if (Current.WasStopped) throw new RoutineStoppedException(Current.ToString());
        token.ThrowIfCancellationRequested();
    }

    /// <summary>Begins a wait that ends when the code that owns the list ends it.</summary>
    public ValueTask UntilEnded(List<WaitTicket> list)
    {
        var task = Begin(WaitKind.Signal, default, out var wait);
        if (wait is not null) list.Add(new WaitTicket(wait));
        return task;
    }

    public void Add(Routine routine) => routines.Add(routine);

    public void ReturnToPool(PendingWait wait) => pool.Push(wait);

    public void ScheduleEnd(WaitTicket ticket) => ready.Enqueue(ticket);

    public void Post(Routine routine, SendOrPostCallback callback, object? state) => posted.Enqueue((routine, callback, state));

    /// <summary>Checks all waits once, in the order in which their routines began.</summary>
    public void Poll(bool endOfFrame)
    {
        phase++;
        ResumeReady();
        var count = routines.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var routine = routines[i];
            routine.Poll(clock, endOfFrame, phase, tickets);
            if (ready.Count > 0 || !posted.IsEmpty) ResumeReady();
            if (routine.IsRunning) routines[kept++] = routine;
        }
        if (kept < count) routines.RemoveRange(kept, count - kept);
    }

    /// <summary>
    /// Resumes the code that awaits a routine or an animation clip that has ended, and runs the callbacks that other threads have posted.
    /// </summary>
    public void ResumeReady()
    {
        while (true)
        {
            if (ready.TryDequeue(out var ticket))
            {
                if (!ticket.IsOpen) continue;
                ticket.Wait.Owner.RemoveWait(ticket.Wait);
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

    /// <summary>
    /// Runs only the given routines until they end or the timeout is over. For the end of the game, when there are no more frames.
    /// </summary>
    public void Finish(IReadOnlyList<Routine> last, TimeSpan timeout)
    {
        var start = Stopwatch.GetTimestamp();
        while (last.Any(routine => routine.IsRunning) && Stopwatch.GetElapsedTime(start) < timeout)
        {
            Thread.Sleep(1);
            // Begin a new frame for them, but let no time pass.
            clock.Advance(0);
            phase++;
            // Resumed code may add more routines to the list.
            for (var i = 0; i < last.Count; i++) last[i].Poll(clock, endOfFrame: false, phase, tickets);
            ResumeReady();
        }
    }

    public void LogUnobservedFailures()
    {
        if (UnobservedFailures.Count == 0) return;
        foreach (var routine in UnobservedFailures) routine.LogIfUnobserved();
        UnobservedFailures.Clear();
    }

    public void StopAll()
    {
        foreach (var routine in routines.ToArray()) routine.Stop();
        ResumeReady();
        LogUnobservedFailures();
    }

    private void Call(Routine routine, SendOrPostCallback callback, object? state)
    {
        try
        {
            routine.Resume(callback.Invoke, state);
        }
        catch (Exception exception)
        {
            Log.Error(exception, $"A callback posted to {routine} failed");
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
        wait = pool.TryPop(out var used) ? used : new PendingWait(this);
        var task = wait.Begin(owner, kind, clock.Frame, phase, token);
        if (owner.WasStopped) Log.Error($"{owner} keeps catching RoutineStoppedException and was abandoned. Let that exception pass.");
        else owner.AddWait(wait);
        return task;
    }
}
