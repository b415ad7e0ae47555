namespace Pawnhollow.Engine;

/// <summary>
/// The one way to wait. Every method that plays out over frames awaits these; the wait belongs to the routine in which
/// it happens, so no token is handed from call to call. A token ends one wait early. The routines of a thing that lives
/// <see cref="GameObject.IgnoresPause"/> go on while the game rests, whatever they call.
/// </summary>
public static class Waiting
{
    /// <summary>Until the next frame.</summary>
    public static ValueTask Frame(CancellationToken token = default) => Now.Frame(token);

    /// <summary>Seconds of game time; 0 still takes a frame.</summary>
    public static ValueTask Seconds(double seconds, CancellationToken token = default) => Now.Seconds(seconds, real: false, token);

    /// <summary>Seconds that also pass while the game is paused.</summary>
    public static ValueTask RealSeconds(double seconds, CancellationToken token = default) => Now.Seconds(seconds, real: true, token);

    /// <summary>Until the condition holds; it is tested once a frame, first in the next one.</summary>
    public static ValueTask Until(Func<bool> condition, CancellationToken token = default) => Now.Until(condition, token);

    /// <summary>The same, for so many seconds at most, which also pass while the game is paused. Ends with whether the condition holds.</summary>
    /// <example><code>if (!await Until(() => !work.IsRunning, timeout)) end.Cancel();</code></example>
    public static Task<bool> Until(Func<bool> condition, double timeout, CancellationToken token = default) => Now.Until(condition, timeout, token);

    /// <summary>
    /// For work from outside the game: HTTP, files, a worker. Awaited without this, a task holds on to a routine that was
    /// stopped, and the code behind it still runs when the task ends.
    /// </summary>
    public static async Task<T> Until<T>(Task<T> task, CancellationToken token = default)
    {
        if (!task.IsCompleted) await Until(() => task.IsCompleted, token);
        else Now.Check(token);
        return await task;
    }

    /// <inheritdoc cref="Until{T}(Task{T}, CancellationToken)"/>
    public static async Task Until(Task task, CancellationToken token = default)
    {
        if (!task.IsCompleted) await Until(() => task.IsCompleted, token);
        else Now.Check(token);
        await task;
    }

    /// <summary>Lets another thread calculate something from data that the game does not touch meanwhile. It takes a frame at least.</summary>
    public static async Task<T> Work<T>(Func<T> calculation)
    {
        if (!Now.WorksInLine) return await Until(Task.Run(calculation));
        var result = calculation();
        await Frame();
        return result;
    }

    /// <summary>Until this frame has been drawn.</summary>
    public static ValueTask EndOfFrame(CancellationToken token = default) => Now.EndOfFrame(token);

    /// <summary>Hands out 0 to 1 over the duration, once a frame: first in the call itself, last exactly 1.</summary>
    public static ValueTask Tween(double seconds, Action<float> step, CancellationToken token = default) =>
        Now.Tween(seconds, Ease.Linear, real: false, step, token);

    /// <inheritdoc cref="Tween(double, Action{float}, CancellationToken)"/>
    public static ValueTask Tween(double seconds, Ease ease, Action<float> step, CancellationToken token = default) =>
        Now.Tween(seconds, ease, real: false, step, token);

    /// <summary>A tween that also runs while the game is paused.</summary>
    public static ValueTask RealTween(double seconds, Ease ease, Action<float> step, CancellationToken token = default) =>
        Now.Tween(seconds, ease, real: true, step, token);

    /// <summary>Until all of them have ended.</summary>
    public static Task All(params IEnumerable<Task> tasks) => Task.WhenAll(tasks);

    /// <summary>Whether the one who calls lives on while the game rests.</summary>
    public static bool IsInRealTime => Now.AreInRealTime;

    private static WaitScheduler Now => GameSynchronizationContext.Now?.Routine.WaitScheduler
        ?? throw new InvalidOperationException("There is no game to wait in: call this from the main thread of a running game.");
}
