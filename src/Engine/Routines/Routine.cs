using System.Runtime.CompilerServices;

namespace Pawnhollow.Engine;

/// <summary>
/// A piece of work that goes on over frames and belongs to a component or a service. It ends with its owner,
/// and the caller that waits for it learns how it ended.
/// </summary>
public class Routine
{
    private readonly string name;
    private readonly GameSynchronizationContext context;
    private PendingWait? firstWait;
    private List<WaitTicket>? waiters;
    private bool isFailureHeard;
    private int stepsInside;

    internal Routine(WaitScheduler waitScheduler, RoutineScope? owner, string name)
    {
        WaitScheduler = waitScheduler;
        Owner = owner;
        this.name = name;
        context = new GameSynchronizationContext(this);
    }

    /// <summary>Whether it has not come to its end, in whatever way.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <summary>Whether it was stopped before its end.</summary>
    public bool WasStopped { get; private set; }

    internal WaitScheduler WaitScheduler { get; }
    internal RoutineScope? Owner { get; }
    internal Exception? Failure { get; private set; }
    internal GameSynchronizationContext Context => context;

    /// <summary>How often it tried to wait although it was stopped.</summary>
    internal int WaitsAfterStop { get; set; }

    /// <summary>
    /// Ends it here and now: what waits inside it goes no further than its finally blocks. Called from inside, the
    /// step that runs still goes on to its next wait.
    /// </summary>
    public void Stop()
    {
        if (!IsRunning || WasStopped) return;
        WasStopped = true;
        while (firstWait is { } wait)
        {
            LetGo(wait);
            wait.End(new RoutineStoppedException(name));
        }
        EndIfLeftBehind();
    }

    /// <summary>Waits for the end. True when it got there, false when it was stopped; a failure is passed on.</summary>
    public async Task<bool> Completed()
    {
        await Joined();
        if (Failure is { } failure) System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
        return !WasStopped;
    }

    public TaskAwaiter GetAwaiter() => AsTask().GetAwaiter();

    /// <summary>The same wait in the form that <see cref="Task.WhenAll(Task[])"/> and the like take.</summary>
    public async Task AsTask()
    {
        await Joined();
        ThrowIfBroken();
    }

    public override string ToString() => name;

    protected void ThrowIfBroken()
    {
        if (Failure is { } failure) System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(failure);
        if (WasStopped) throw new RoutineStoppedException(name);
    }

    protected ValueTask Joined()
    {
        if (IsRunning) return WaitScheduler.Told(waiters ??= []);
        WaitScheduler.Check(default);
        isFailureHeard |= Failure is not null;
        return ValueTask.CompletedTask;
    }

    /// <summary>Runs the work up to its first wait.</summary>
    internal void Start(Func<Task> work) => Resume(static state =>
    {
        var (routine, work) = ((Routine, Func<Task>))state!;
        _ = routine.Live(work);
    }, (this, work));

    internal void Resume(Action<object?> step, object? state)
    {
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(context);
        stepsInside++;
        try
        {
            step(state);
        }
        finally
        {
            stepsInside--;
            SynchronizationContext.SetSynchronizationContext(before);
            if (WasStopped) EndIfLeftBehind();
        }
    }

    internal void Hold(PendingWait wait)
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

    internal void LetGo(PendingWait wait)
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

    /// <summary>Lets those waits end whose time has come, oldest first.</summary>
    internal void Poll(Clock clock, bool endOfFrame, long phase, List<WaitTicket> several)
    {
        if (firstWait is not { } first) return;
        if (first.Next is null)
        {
            Poll(first, clock, endOfFrame, phase);
            return;
        }
        // What goes on may start and end other waits, so it walks over the waits as they were.
        var start = several.Count;
        for (var wait = first; wait is not null; wait = wait.Next) several.Add(new WaitTicket(wait));
        var end = several.Count;
        for (var i = start; i < end; i++)
        {
            if (several[i].IsOpen) Poll(several[i].Wait, clock, endOfFrame, phase);
        }
        several.RemoveRange(start, end - start);
    }

    private void Poll(PendingWait wait, Clock clock, bool endOfFrame, long phase)
    {
        if (!wait.MayEnd(clock, endOfFrame, phase)) return;
        var ticket = new WaitTicket(wait);
        if (!wait.IsDue(clock, out var failure)) return;
        if (ticket.IsOpen)
        {
            LetGo(wait);
            wait.End(failure);
        }
        else if (failure is not (null or OperationCanceledException))
        {
            // The condition, or the tween's step, has stopped this routine, so no caller is left to hear how it failed.
            WaitScheduler.Log.Error(failure, name);
        }
    }

    internal void LogIfUnseen()
    {
        if (Failure is not { } failure || isFailureHeard) return;
        for (var cause = failure; cause is not null; cause = cause.InnerException)
        {
            if (cause is not ITransientFailure) continue;
            WaitScheduler.Log.Info($"{name} has ended early, and nobody waits for it: {cause.Message}");
            return;
        }
        WaitScheduler.Log.Error(failure, name);
    }

    private async Task Live(Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (RoutineStoppedException stop) when (!WasStopped)
        {
            WasStopped = true;
            if (Owner is not { HasEnded: true })
                WaitScheduler.Log.Error($"{name} ended early, since it waited for something that was stopped: {stop.Message}");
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
    /// Stopped, it may still hang on a task from outside the game that was awaited without
    /// <see cref="Waiting.Until(Task, CancellationToken)"/>, or on a wait after it caught every stop. No caller waits for that.
    /// </summary>
    private void EndIfLeftBehind()
    {
        if (stepsInside == 0 && firstWait is null) End();
    }

    private void End()
    {
        if (!IsRunning) return;
        IsRunning = false;
        Owner?.Forget(this);
        if (waiters is null) return;
        foreach (var waiter in waiters)
        {
            isFailureHeard |= waiter.IsOpen;
            WaitScheduler.EndSoon(waiter);
        }
        waiters = null;
    }
}
