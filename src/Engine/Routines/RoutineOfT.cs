using System.Runtime.CompilerServices;

namespace Pawnhollow.Engine;

/// <summary>A routine that brings something back.</summary>
public sealed class Routine<T> : Routine
{
    private T? result;

    internal Routine(WaitScheduler waitScheduler, RoutineScope? owner, string name) : base(waitScheduler, owner, name)
    {
    }

    public new TaskAwaiter<T> GetAwaiter() => AsTask().GetAwaiter();

    public new async Task<T> AsTask()
    {
        await Joined();
        ThrowIfBroken();
        return result!;
    }

    internal void Start(Func<Task<T>> work) => Start(async () => { result = await work(); });
}
