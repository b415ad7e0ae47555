using System.Runtime.CompilerServices;

namespace Pawnhollow.Engine;

/// <summary>A routine that returns a result.</summary>
public sealed class Routine<T> : Routine
{
    private T? result;

    internal Routine(WaitScheduler waitScheduler, RoutineScope? owner, string name) : base(waitScheduler, owner, name)
    {
    }

    public new TaskAwaiter<T> GetAwaiter() => AsTask().GetAwaiter();

    public new async Task<T> AsTask()
    {
        await WaitForEnd();
        ThrowIfBroken();
        return result!;
    }

    internal void Start(Func<Task<T>> work) => Start(async () => { result = await work(); });
}
