namespace Pawnhollow.Engine;

/// <summary>
/// How a container answers for a type. Without further words it makes one object of that type, on first need, and hands
/// it to those who ask for the type itself.
/// </summary>
public sealed class Binding
{
    private readonly Container container;
    private Func<Container, object>? make;
    private object[] arguments = [];
    private object? single;
    private bool making;
    private bool isUnfilled;

    internal Binding(Container container, Type type)
    {
        this.container = container;
        Type = type;
        Contracts = [type];
    }

    /// <summary>The type of what it gives, as far as it is known before it is made.</summary>
    public Type Type { get; private set; }

    internal List<Type> Contracts { get; private set; }
    internal bool IsPerUse { get; private set; }
    internal bool IsPerContainer { get; private set; }
    internal Type? Consumer { get; private set; }
    internal object? Made => single;

    /// <summary>Under this contract too.</summary>
    public Binding As<TContract>() => Also(typeof(TContract));

    /// <summary>Under all its contracts, but not under its own type.</summary>
    public Binding AsContracts()
    {
        Contracts = [.. Type.GetInterfaces()];
        container.Changed();
        return this;
    }

    /// <summary>Under its own type and all its contracts.</summary>
    public Binding AsAll()
    {
        Contracts = [Type, .. Type.GetInterfaces()];
        container.Changed();
        return this;
    }

    /// <summary>This very object. The container does not dispose it.</summary>
    public Binding From(object instance)
    {
        single = instance;
        IsForeign = true;
        return this;
    }

    /// <summary>An object that exists gets what it needs itself when it is first asked for, such as a command that stands in settings.</summary>
    public Binding Injected()
    {
        isUnfilled = true;
        return this;
    }

    public Binding From(Func<Container, object> function)
    {
        make = function;
        return this;
    }

    /// <summary>Makes this type instead, for a contract that was bound.</summary>
    public Binding To<TImplementation>()
    {
        Type = typeof(TImplementation);
        container.Changed();
        return this;
    }

    /// <summary>Values for the parameters of its constructor, taken by their type before the container is asked.</summary>
    public Binding With(params object[] values)
    {
        arguments = values;
        return this;
    }

    /// <summary>A new object for each one who asks.</summary>
    public Binding AsTransient()
    {
        IsPerUse = true;
        return this;
    }

    /// <summary>Each container below this one gets an object of its own.</summary>
    public Binding AsScoped()
    {
        IsPerContainer = true;
        return this;
    }

    /// <summary>Only for this consumer, for whom it beats every plain binding of the same container.</summary>
    public Binding WhenInjectedInto<TConsumer>()
    {
        Consumer = typeof(TConsumer);
        return this;
    }

    internal bool IsForeign { get; private set; }

    internal Binding CopyFor(Container other)
    {
        var copy = new Binding(other, Type) { Contracts = [.. Contracts], IsPerContainer = true, IsPerUse = IsPerUse, Consumer = Consumer };
        copy.make = make;
        copy.arguments = arguments;
        return copy;
    }

    internal object Get()
    {
        if (single is not null)
        {
            if (!isUnfilled) return single;
            isUnfilled = false;
            container.Inject(single);
            return single;
        }
        if (making)
        {
            throw new InjectionException(
                $"{Type.Name} needs itself, by way of something that it needs. Cut the circle with a Lazy<{Type.Name}>.");
        }
        making = true;
        try
        {
            var made = make is not null ? make(container) : container.Create(Type, arguments);
            if (!IsPerUse)
            {
                single = made;
                container.Remember(made);
            }
            return made;
        }
        finally
        {
            making = false;
        }
    }

    private Binding Also(Type contract)
    {
        if (!Contracts.Contains(contract)) Contracts.Add(contract);
        container.Changed();
        return this;
    }
}
