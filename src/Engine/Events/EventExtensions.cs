namespace Pawnhollow.Engine;

/// <summary>
/// Calls all handlers in the order in which they subscribed. Handlers added or removed meanwhile don't affect the call. An exception is
/// logged, and the other handlers still run: <code>BattleEnded.Raise(isWon);</code>
/// </summary>
public static class EventExtensions
{
    public static void Raise(this Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception exception)
            {
                EventHandlerErrors.Log(exception, handler);
            }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T value) => handlers.Raise(value, EventHandlerErrors.Log);

    /// <summary>Starts all handlers in order, then waits until each has finished or was cancelled.</summary>
    public static Task Raise<T>(this Func<T, Task>? handlers, T value)
    {
        if (handlers is null) return Task.CompletedTask;
        var work = new List<Task>();
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) work.Add(Call(handler, value));
        return Task.WhenAll(work);
    }

    internal static void Raise<T>(this Action<T>? handlers, T value, Action<Exception, Delegate> failed)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(value);
            }
            catch (Exception exception)
            {
                failed(exception, handler);
            }
        }
    }

    private static async Task Call<T>(Func<T, Task> handler, T value)
    {
        try
        {
            await handler(value);
        }
        catch (OperationCanceledException) when (GameSynchronizationContext.Now is { Routine.WasStopped: false })
        {
            // Only the handler was cancelled, not the routine that raised the event: continue.
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            EventHandlerErrors.Log(exception, handler);
        }
    }
}
