namespace Pawnhollow.Engine;

/// <summary>
/// Those who want to hear of something, called in the order in which they came, over the list as it was. One that fails
/// is logged, and the others still hear. Stands behind an ordinary event:
/// <code>public event Action&lt;Cell&gt; Touched { add => touched.Add(value); remove => touched.Remove(value); }</code>
/// </summary>
public sealed class Handlers<T>
{
    private Action<T>[] handlers = [];

    public int Count => handlers.Length;

    public void Add(Action<T> handler)
    {
        lock (this) handlers = [.. handlers, handler];
    }

    public void Remove(Action<T> handler)
    {
        lock (this)
        {
            var at = Array.LastIndexOf(handlers, handler);
            if (at >= 0) handlers = [.. handlers[..at], .. handlers[(at + 1)..]];
        }
    }

    public void Clear()
    {
        lock (this) handlers = [];
    }

    public void Raise(T value) => Raise(value, HandlerFailure.Log);

    internal void Raise(T value, Action<Exception, Delegate> failed)
    {
        foreach (var handler in handlers)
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
}
