namespace Pawnhollow.Engine;

/// <summary>
/// Runs the routines of one owner, and stops them when the owner ends. Each component has its own scope; a service gets one by injection,
/// which ends when the container is disposed.
/// </summary>
public sealed class RoutineScope : IDisposable
{
    private readonly WaitScheduler waitScheduler;
    private readonly Func<string> owner;
    private readonly Func<bool>? isInRealTime;
    private readonly List<Routine> running = [];

    internal RoutineScope(WaitScheduler waitScheduler, Func<string> owner, Func<bool>? isInRealTime = null)
    {
        this.waitScheduler = waitScheduler;
        this.owner = owner;
        this.isInRealTime = isInRealTime;
    }

    /// <summary>Whether the owner has ended. No routine can be started then.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>For services: lets the routines and all their waits continue while the game is paused.</summary>
    public bool InRealTime { get; set; }

    /// <summary>Whether the routines and all their waits continue while the game is paused.</summary>
    internal bool IsInRealTime => InRealTime || (isInRealTime?.Invoke() ?? false);

    /// <summary>Starts a routine. It runs at once up to its first wait.</summary>
    public Routine Run(Func<Task> work)
    {
        var routine = Begin(new Routine(waitScheduler, this, Describe(work)));
        routine.Start(work);
        return routine;
    }

    /// <inheritdoc cref="Run(Func{Task})"/>
    public Routine<T> Run<T>(Func<Task<T>> work)
    {
        var routine = Begin(new Routine<T>(waitScheduler, this, Describe(work)));
        routine.Start(work);
        return routine;
    }

    /// <summary>Stops all running routines, even if one of them makes the call. New routines can be started afterwards.</summary>
    public void Stop()
    {
        if (running.Count == 0) return;
        foreach (var routine in running.ToArray()) routine.Stop();
    }

    public void Dispose()
    {
        HasEnded = true;
        Stop();
    }

    internal void Forget(Routine routine) => running.Remove(routine);

    private T Begin<T>(T routine) where T : Routine
    {
        if (HasEnded) throw new InvalidOperationException($"{owner()} has ended and can't start a routine.");
        running.Add(routine);
        waitScheduler.Add(routine);
        return routine;
    }

    private string Describe(Delegate work) => $"{owner()}.{work.MethodName()}";
}
