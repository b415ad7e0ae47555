namespace Pawnhollow.Engine;

/// <summary>
/// The work of one owner, which ends with it. Components have theirs built in; a service asks the container for one,
/// and it ends when the container is disposed.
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

    /// <summary>Whether the owner is gone, so that nothing can start here.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>For a service: its work goes on while the game rests, and so does all that is awaited there.</summary>
    public bool InRealTime { get; set; }

    /// <summary>Whether the owner lives on while the game rests, and so does all that is awaited here.</summary>
    internal bool AreInRealTime => InRealTime || (isInRealTime?.Invoke() ?? false);

    /// <summary>Starts the work: it runs at once up to its first wait, then goes on by itself.</summary>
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

    /// <summary>Stops what runs now, also from inside of it. What is started afterwards lives.</summary>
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
        if (HasEnded) throw new InvalidOperationException($"{owner()} has ended: it can start no work.");
        running.Add(routine);
        waitScheduler.Add(routine);
        return routine;
    }

    private string Describe(Delegate work)
    {
        var method = work.Method.Name;
        var end = method.IndexOf('>');
        return $"{owner()}.{(method.StartsWith('<') && end > 1 ? method[1..end] : method)}";
    }
}
