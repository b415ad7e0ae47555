namespace Pawnhollow.Engine;

/// <summary>
/// All ways to wait in the game. A wait belongs to the routine that begins it and ends with it, so no cancellation token needs to be passed
/// on. A token ends a single wait early. For objects with <see cref="GameObject.IgnoresPause"/>, all waits continue while the game is
/// paused, even in shared code.
/// </summary>
public static class Waiting
{
    /// <summary>Waits until the next frame.</summary>
    public static ValueTask Frame(CancellationToken token = default) => Now.Frame(token);

    /// <summary>Waits for seconds of game time. 0 waits until the next frame.</summary>
    public static ValueTask Seconds(double seconds, CancellationToken token = default) => Now.Seconds(seconds, real: false, token);

    /// <summary>Waits for seconds that also pass while the game is paused.</summary>
    public static ValueTask RealSeconds(double seconds, CancellationToken token = default) => Now.Seconds(seconds, real: true, token);

    /// <summary>Waits until the condition is true. It is checked once per frame, for the first time in the next one.</summary>
    public static ValueTask Until(Func<bool> condition, CancellationToken token = default) => Now.Until(condition, token);

    /// <summary>
    /// Waits until the condition is true or the timeout is over, in seconds that also pass while the game is paused. Returns whether the
    /// condition is true.
    /// </summary>
    /// <example><code>if (!await Until(() => !work.IsRunning, timeout)) end.Cancel();</code></example>
    public static Task<bool> Until(Func<bool> condition, double timeout, CancellationToken token = default) => Now.Until(condition, timeout, token);

    /// <summary>
    /// Waits for a task from outside the game, such as HTTP, file access or a worker thread. If the task is awaited directly, the code
    /// after it still runs when the routine was stopped.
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

    /// <summary>
    /// Runs a calculation on another thread. It must not use data that the game changes meanwhile. Takes at least one frame.
    /// </summary>
    public static async Task<T> Work<T>(Func<T> calculation)
    {
        if (!Now.RunsSynchronously) return await Until(Task.Run(calculation));
        var result = calculation();
        await Frame();
        return result;
    }

    /// <summary>Waits until this frame has been drawn.</summary>
    public static ValueTask EndOfFrame(CancellationToken token = default) => Now.EndOfFrame(token);

    /// <summary>
    /// Calls <paramref name="step"/> with values from 0 to 1, once per frame: first before it returns, last with exactly 1.
    /// </summary>
    public static ValueTask Tween(double seconds, Action<float> step, CancellationToken token = default) =>
        Now.Tween(seconds, Ease.Linear, real: false, step, token);

    /// <summary>
    /// Like <see cref="Tween(double, Action{float}, CancellationToken)"/>, along an easing curve. Some curves overshoot: their values are also
    /// below 0 or above 1.
    /// </summary>
    public static ValueTask Tween(double seconds, Ease ease, Action<float> step, CancellationToken token = default) =>
        Now.Tween(seconds, ease, real: false, step, token);

    /// <summary>A tween that continues while the game is paused.</summary>
    public static ValueTask RealTween(double seconds, Ease ease, Action<float> step, CancellationToken token = default) =>
        Now.Tween(seconds, ease, real: true, step, token);

    /// <summary>Waits until all tasks have ended.</summary>
    public static Task All(params IEnumerable<Task> tasks) => Task.WhenAll(tasks);

    /// <summary>Whether the calling routine continues while the game is paused.</summary>
    public static bool IsInRealTime => Now.IsInRealTime;

    private static WaitScheduler Now => GameSynchronizationContext.Now?.Routine.WaitScheduler
        ?? throw new InvalidOperationException("Waits need a running game: call this on its main thread.");
}
