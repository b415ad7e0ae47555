namespace Pawnhollow.Engine;

/// <summary>A control that holds a value. Its listeners hear of each change, by the child or by code, unless that is done quietly.</summary>
public abstract class ValueControl<T> : Control
{
    private readonly Action<T>? connected;
    private T value;

    protected ValueControl(T value, Action<T>? changed, string? name) : base(name)
    {
        this.value = value;
        connected = changed;
    }

    public event Action<T>? Changed;

    public T Value
    {
        get => value;
        set
        {
            if (!Take(value)) return;
            connected.Raise(this.value);
            Changed.Raise(this.value);
        }
    }

    /// <summary>Shows another value without telling its listeners.</summary>
    public void SetQuietly(T value) => Take(value);

    /// <summary>The nearest value that it may have.</summary>
    protected virtual T Limit(T value) => value;

    /// <summary>It has another value now, of which its listeners have not heard yet.</summary>
    protected virtual void Taken()
    {
    }

    private bool Take(T wanted)
    {
        wanted = Limit(wanted);
        if (EqualityComparer<T>.Default.Equals(wanted, value)) return false;
        value = wanted;
        Taken();
        return true;
    }
}
