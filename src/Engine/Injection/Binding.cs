namespace Pawnhollow.Engine;

/// <summary>
/// Defines how a container provides a type. By default, it creates one shared object on first use and provides it under its own type.
/// </summary>
public sealed class Binding
{
    private readonly Container container;
    private Func<Container, object>? make;
    private object[] arguments = [];
    private object? single;
    private bool making;

    internal Binding(Container container, Type type)
    {
        this.container = container;
        Type = type;
        Contracts = [type];
    }

    /// <summary>Type of the provided object, as far as it is known before creation.</summary>
    public Type Type { get; }

    internal List<Type> Contracts { get; private set; }
    internal bool IsPerUse { get; private set; }
    internal bool IsPerContainer { get; private set; }
    internal object? Made => single;

    /// <summary>Also provides the object under this contract.</summary>
    public Binding As<TContract>() => Also(typeof(TContract));

    /// <summary>Provides the object under all its interfaces, but not under its own type.</summary>
    public Binding AsContracts()
    {
        Contracts = [.. Type.GetInterfaces()];
        container.Changed();
        return this;
    }

    /// <summary>Provides the object under its own type and all its interfaces.</summary>
    public Binding AsAll()
    {
        Contracts = [Type, .. Type.GetInterfaces()];
        container.Changed();
        return this;
    }

    /// <summary>
    /// Provides an existing object. The container does not start, update or dispose it, unless it is bound to <see cref="IStartable"/>,
    /// <see cref="IUpdatable"/> or <see cref="IDisposable"/>.
    /// </summary>
    public Binding From(object instance)
    {
        single = instance;
        IsForeign = true;
        return this;
    }

    public Binding From(Func<Container, object> function)
    {
        make = function;
        return this;
    }

    /// <summary>Sets constructor arguments. They are matched by type and take precedence over bindings.</summary>
    public Binding With(params object[] values)
    {
        arguments = values;
        return this;
    }

    /// <summary>Creates a new object for each request.</summary>
    public Binding AsTransient()
    {
        IsPerUse = true;
        return this;
    }

    /// <summary>Creates a separate object in each child container.</summary>
    public Binding AsScoped()
    {
        IsPerContainer = true;
        return this;
    }

    internal bool IsForeign { get; private set; }

    internal Binding CopyFor(Container other)
    {
        var copy = new Binding(other, Type) { Contracts = [.. Contracts], IsPerContainer = true, IsPerUse = IsPerUse };
        copy.make = make;
        copy.arguments = arguments;
        return copy;
    }

    internal object Get()
    {
        if (single is not null) return single;
        if (making)
        {
            throw new InjectionException(
                $"{Type.Name} needs itself through another type. Inject a Lazy<{Type.Name}> to break the cycle.");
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
