namespace Pawnhollow.Engine;

/// <summary>
/// Base class of controls with a value. Every change raises <see cref="Changed"/>, whether by the user or by code, except with
/// <see cref="SetQuietly"/>.
/// </summary>
public abstract class ValueControl<T> : Control
{
    private readonly Action<T>? action;
    private T value;

    protected ValueControl(T value, Action<T>? changed, string? name) : base(name)
    {
        this.value = value;
        action = changed;
    }

    public event Action<T>? Changed;

    public T Value
    {
        get => value;
        set
        {
            if (!Take(value)) return;
            action.Raise(this.value);
            Changed.Raise(this.value);
        }
    }

    /// <summary>Sets the value without raising <see cref="Changed"/>.</summary>
    public void SetQuietly(T value) => Take(value);

    /// <summary>Returns the nearest allowed value.</summary>
    protected virtual T Limit(T value) => value;

    /// <summary>Called after the value has changed, before <see cref="Changed"/> is raised.</summary>
    protected virtual void OnValueChanged()
    {
    }

    private bool Take(T wanted)
    {
        wanted = Limit(wanted);
        if (EqualityComparer<T>.Default.Equals(wanted, value)) return false;
        value = wanted;
        OnValueChanged();
        return true;
    }
}
