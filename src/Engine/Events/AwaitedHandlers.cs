namespace Pawnhollow.Engine;

/// <summary>Like <see cref="Handlers{T}"/>, for handlers that take their time: whoever raises the event waits for all.</summary>
public sealed class AwaitedHandlers<T>
{
    private Func<T, Task>[] handlers = [];

    public int Count => handlers.Length;

    public void Add(Func<T, Task> handler) => handlers = [.. handlers, handler];

    public void Remove(Func<T, Task> handler)
    {
        var at = Array.LastIndexOf(handlers, handler);
        if (at >= 0) handlers = [.. handlers[..at], .. handlers[(at + 1)..]];
    }

    public void Clear() => handlers = [];

    /// <summary>Starts all handlers in order, then waits until each has ended.</summary>
    public Task Raise(T value) =>
        handlers.Length == 0 ? Task.CompletedTask : Task.WhenAll(handlers.Select(handler => Call(handler, value)).ToArray());

    private static async Task Call(Func<T, Task> handler, T value)
    {
        try
        {
            await handler(value);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            HandlerFailure.Log(exception, handler);
        }
    }
}
