/*
 * Keeps parameterless callbacks in an array that is replaced, never changed, so a Raise in
 * progress continues over the old one.
 */
namespace Pawnhollow.Engine;

/// <inheritdoc cref="Handlers{T}"/>
public sealed class Handlers
{
    private Action[] handlers = [];

    public int Count => handlers.Length;

    public void Add(Action handler) => handlers = [.. handlers, handler];

    public void Remove(Action handler)
    {
        // Of a handler added twice, the later entry goes; an unknown handler changes nothing.
        var at = Array.LastIndexOf(handlers, handler);
        if (at >= 0) handlers = [.. handlers[..at], .. handlers[(at + 1)..]];
    }

    public void Clear() => handlers = [];

    public void Raise()
    {
        foreach (var handler in handlers)
        {
            try
            {
                handler();
            }
            catch (Exception exception)
            {
                HandlerFailure.Log(exception, handler);
            }
        }
    }
}
