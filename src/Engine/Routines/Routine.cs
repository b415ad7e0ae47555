using System.Runtime.CompilerServices;

namespace Pawnhollow.Engine;

/// <summary>
/// An asynchronous operation that runs over several frames. It belongs to a component or a service, and is stopped when that is destroyed.
/// Callers can await it and get its exception.
/// </summary>
public class Routine
{
    private readonly string name;
    private readonly GameSynchronizationContext context;
    private PendingWait? firstWait;
    private List<WaitTicket>? waiters;
    private bool isFailureObserved;
    private int activeSteps;

    internal Routine(WaitScheduler waitScheduler, RoutineScope? owner, string name)
    {
        WaitScheduler = waitScheduler;
        Owner = owner;
        this.name = name;
        context = new GameSynchronizationContext(this);
    }

    /// <summary>False once the routine has completed, failed or been stopped.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <summary>Whether the routine was stopped before it completed.</summary>
    public bool WasStopped { get; private set; }

    internal WaitScheduler WaitScheduler { get; }
    internal RoutineScope? Owner { get; }
    internal Exception? Failure { get; private set; }
    internal GameSynchronizationContext Context => context;

    /// <summary>Number of waits that the routine tried to begin after it was stopped.</summary>
    internal int WaitsAfterStop { get; set; }

    /// <summary>
    /// Stops the routine now. Its pending waits throw <see cref="RoutineStoppedException"/>, so its finally blocks run. If the routine
    /// stops itself, its code continues to the next wait.
    /// </summary>
    public void Stop()
    {
        if (!IsRunning || WasStopped) return;
        WasStopped = true;
        while (firstWait is { } wait)
        {
            RemoveWait(wait);
            wait.End(new RoutineStoppedException(name));
        }
        EndIfAbandoned();
    }

    /// <summary>Waits until the routine ends. Returns false if it was stopped; rethrows its exception.</summary>
    public async Task<bool> Completed()
    {
        await WaitForEnd();
        if (Failure is { } failure) System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
        return !WasStopped;
    }

    public TaskAwaiter GetAwaiter() => AsTask().GetAwaiter();

    /// <summary>
    /// Returns a task for <see cref="Task.WhenAll(Task[])"/> and similar methods. It ends like an <c>await</c> of the routine.
    /// </summary>
    public async Task AsTask()
    {
        await WaitForEnd();
        ThrowIfBroken();
    }

    public override string ToString() => name;

    protected void ThrowIfBroken()
    {
        if (Failure is { } failure) System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
        if (WasStopped) throw new RoutineStoppedException(name);
    }

    protected ValueTask WaitForEnd()
    {
        if (IsRunning) return WaitScheduler.UntilEnded(waiters ??= []);
        WaitScheduler.Check(default);
        isFailureObserved |= Failure is not null;
        return ValueTask.CompletedTask;
    }

    /// <summary>Runs the work up to its first wait.</summary>
    internal void Start(Func<Task> work) => Resume(static state =>
    {
        var (routine, work) = ((Routine, Func<Task>))state!;
        _ = routine.RunToEnd(work);
    }, (this, work));

    internal void Resume(Action<object?> step, object? state)
    {
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(context);
        activeSteps++;
        try
        {
            step(state);
        }
        finally
        {
            activeSteps--;
            SynchronizationContext.SetSynchronizationContext(before);
            if (WasStopped) EndIfAbandoned();
        }
    }

    internal void AddWait(PendingWait wait)
    {
        if (firstWait is null)
        {
            firstWait = wait;
            return;
        }
        var last = firstWait;
        while (last.Next is { } next) last = next;
        last.Next = wait;
    }

    internal void RemoveWait(PendingWait wait)
    {
        if (firstWait == wait)
        {
            firstWait = wait.Next;
            wait.Next = null;
            return;
        }
        for (var before = firstWait; before is not null; before = before.Next)
        {
            if (before.Next != wait) continue;
            before.Next = wait.Next;
            wait.Next = null;
            return;
        }
    }

    /// <summary>Ends the waits that are due, oldest first.</summary>
    internal void Poll(Clock clock, bool endOfFrame, long phase, List<WaitTicket> tickets)
    {
        if (firstWait is not { } first) return;
        if (first.Next is null)
        {
            Poll(first, clock, endOfFrame, phase);
            return;
        }
        // Resumed code may begin and end other waits, so iterate over a copy.
        var start = tickets.Count;
        for (var wait = first; wait is not null; wait = wait.Next) tickets.Add(new WaitTicket(wait));
        var end = tickets.Count;
        for (var i = start; i < end; i++)
        {
            if (tickets[i].IsOpen) Poll(tickets[i].Wait, clock, endOfFrame, phase);
        }
        tickets.RemoveRange(start, end - start);
    }

    private void Poll(PendingWait wait, Clock clock, bool endOfFrame, long phase)
    {
        if (!wait.MayEnd(clock, endOfFrame, phase)) return;
        var ticket = new WaitTicket(wait);
        if (!wait.IsDue(clock, out var failure)) return;
        if (ticket.IsOpen)
        {
            RemoveWait(wait);
            wait.End(failure);
        }
        else if (failure is not (null or OperationCanceledException))
        {
            // The condition or the tween callback has stopped this routine, so no caller can receive the exception.
            WaitScheduler.Log.Error(failure, $"A condition or tween of {name} failed after it had stopped the routine");
        }
    }

    internal void LogIfUnobserved()
    {
        if (Failure is { } failure && !isFailureObserved) WaitScheduler.Log.Unobserved(failure, name);
    }

    private async Task RunToEnd(Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (RoutineStoppedException stop) when (!WasStopped)
        {
            WasStopped = true;
            if (Owner is not { HasEnded: true })
                WaitScheduler.Log.Error($"{name} ended early, because it waited for something that was stopped: {stop.Message}");
        }
        catch (OperationCanceledException)
        {
            WasStopped = true;
        }
        catch (Exception exception)
        {
            Failure = exception;
            WaitScheduler.UnobservedFailures.Add(this);
        }
        End();
    }

    /// <summary>
    /// Ends a stopped routine that has no pending wait. It may still await an external task without
    /// <see cref="Waiting.Until(Task, CancellationToken)"/>, or a wait that it began after it had caught every stop. No caller should wait
    /// for these.
    /// </summary>
    private void EndIfAbandoned()
    {
        if (activeSteps == 0 && firstWait is null) End();
    }

    private void End()
    {
        if (!IsRunning) return;
        IsRunning = false;
        Owner?.Forget(this);
        if (waiters is null) return;
        foreach (var waiter in waiters)
        {
            isFailureObserved |= waiter.IsOpen;
            WaitScheduler.ScheduleEnd(waiter);
        }
        waiters = null;
    }
}
