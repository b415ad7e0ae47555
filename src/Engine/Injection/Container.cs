using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>
/// Dependency injection container for the services of a scene or of the whole game. Types that are not bound here are looked up in the
/// parents, in order.
/// </summary>
public sealed class Container : IDisposable
{
    private readonly List<Binding> bindings = [];
    private readonly List<object> made = [];
    private readonly Dictionary<Type, Binding[]> found = [];
    private readonly HashSet<(IUpdatable, string)> failures = [];
    private IUpdatable[] stepped = [];
    private bool started;

    public Container(params IEnumerable<Container> parents)
    {
        Parents = [.. parents];
        Bind<Container>().From(this);
        foreach (var binding in Parents.SelectMany(parent => parent.bindings).Where(binding => binding.IsPerContainer).Distinct())
            bindings.Add(binding.CopyFor(this));
    }

    public IReadOnlyList<Container> Parents { get; }

    internal bool IsDisposed { get; private set; }

    public Binding Bind<T>() => Bind(typeof(T));

    public Binding Bind(Type type)
    {
        var binding = new Binding(this, type);
        bindings.Add(binding);
        Changed();
        return binding;
    }

    /// <summary>Binds an existing object to <typeparamref name="T"/>. Add contracts with <see cref="Binding.As{TContract}"/>.</summary>
    public Binding Bind<T>(T instance) where T : notnull => Bind<T>().From(instance);

    /// <summary>
    /// Removes all bindings with this contract from this container, so that it can be bound again. Their other contracts are removed
    /// too.
    /// </summary>
    public void Unbind<T>()
    {
        bindings.RemoveAll(binding => binding.Contracts.Contains(typeof(T)));
        Changed();
    }

    /// <summary>Whether this is the other container or a descendant of it.</summary>
    public bool IsSameOrDescendantOf(Container other) => other == this || Parents.Any(parent => parent.IsSameOrDescendantOf(other));

    /// <summary>Whether this container or an ancestor has a binding for exactly this type.</summary>
    public bool Has<T>() => Has(typeof(T));

    public bool Has(Type type) => Bindings(type).Length > 0 || Parents.Any(parent => parent.Has(type));

    public T Get<T>() => (T)Get(typeof(T));

    public object Get(Type type) => Find(type) ?? throw new InjectionException($"Nothing is bound for {Name(type)}.");

    public T? Find<T>() where T : class => (T?)Find(typeof(T));

    /// <summary>All objects bound to a contract, those of the parents first, each in binding order.</summary>
    public IReadOnlyList<T> All<T>() => [.. All(typeof(T)).Cast<T>()];

    /// <summary>
    /// Creates an object and injects its dependencies. The values are matched to constructor parameters by type and take precedence
    /// over bindings.
    /// </summary>
    public T Create<T>(params object[] values) => (T)Create(typeof(T), values);

    /// <summary>Sets the members of an existing object that are marked with <see cref="InjectAttribute"/>.</summary>
    public void Inject(object target)
    {
        foreach (var member in InjectedMember.Of(target.GetType()))
        {
            var value = Find(member.Type);
            if (value is not null) member.Set(target, value);
            else if (!member.IsOptional)
                throw new InjectionException($"{target.GetType().Name}.{member.Name} needs {Name(member.Type)}, which is not bound.");
        }
    }

    /// <summary>
    /// Creates the services that must be started, updated or disposed, in binding order, then starts them. An exception is logged and
    /// does not stop the others.
    /// </summary>
    public void Start()
    {
        if (started) return;
        started = true;
        var services = new List<object>();
        foreach (var binding in bindings.ToArray())
        {
            if (binding.IsPerUse || !Lives<IStartable>(binding) && !Lives<IUpdatable>(binding) && !Lives<IDisposable>(binding)) continue;
            Try(() =>
            {
                var service = binding.Get();
                if (services.Contains(service)) return;
                services.Add(service);
                if (binding.IsForeign) Remember(service);
            });
        }
        stepped = [.. services.OfType<IUpdatable>()];
        foreach (var service in services.OfType<IStartable>()) Try(service.Start);

        // Manage an existing object only if it is bound to the contract, not if it merely implements it.
        static bool Lives<T>(Binding binding) =>
            typeof(T).IsAssignableFrom(binding.Type) && (!binding.IsForeign || binding.Contracts.Contains(typeof(T)));
    }

    public void Step()
    {
        foreach (var service in stepped)
        {
            try
            {
                service.Update();
            }
            catch (Exception exception)
            {
                // Log each error only once, because it may occur in every frame.
                if (failures.Add((service, exception.Message))) EventHandlerErrors.Log(exception, service.Update);
            }
        }
    }

    /// <summary>Disposes the services, newest first, then calls <see cref="ILateDisposable.LateDispose"/>.</summary>
    public void Dispose()
    {
        if (IsDisposed) return;
        IsDisposed = true;
        var services = Enumerable.Reverse(made).ToArray();
        foreach (var service in services.OfType<IDisposable>()) Try(service.Dispose);
        foreach (var service in services.OfType<ILateDisposable>()) Try(service.LateDispose);
    }

    internal void Changed() => found.Clear();

    /// <summary>The existing objects of this container's bindings, in binding order.</summary>
    internal IEnumerable<T> Instances<T>() => bindings.Select(binding => binding.Made).OfType<T>().Distinct().ToArray();

    internal object Remember(object service)
    {
        made.Add(service);
        return service;
    }

    internal object Create(Type type, object[] values)
    {
        if (type.IsAbstract)
            throw new InjectionException($"{type.Name} is abstract and can't be created. Bind it to a class that implements it.");
        var constructors = type.GetConstructors(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance);
        var constructor = constructors.FirstOrDefault(one => one.IsDefined(typeof(InjectAttribute)))
            ?? constructors.MaxBy(one => one.GetParameters().Length)!;
        var left = values.ToList();
        var arguments = constructor.GetParameters().Select(parameter => Argument(parameter, type, left)).ToArray();
        try
        {
            var result = constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, arguments, null);
            Inject(result);
            return result;
        }
        catch (Exception exception) when (exception is not InjectionException)
        {
            throw new InjectionException($"{type.Name} could not be created: {exception.Message}", exception);
        }
    }

    private object? Argument(ParameterInfo parameter, Type consumer, List<object> values)
    {
        var at = values.FindIndex(parameter.ParameterType.IsInstanceOfType);
        if (at >= 0)
        {
            var value = values[at];
            values.RemoveAt(at);
            return value;
        }
        return Find(parameter.ParameterType)
            ?? (parameter.HasDefaultValue
                ? parameter.DefaultValue
                : throw new InjectionException(
                    $"{consumer.Name} needs {Name(parameter.ParameterType)} ({parameter.Name}), which is not bound."));
    }

    private object? Find(Type type)
    {
        if (FindBound(type) is { } binding) return binding.Get();
        if (type.IsArray) return List(type.GetElementType()!);
        if (!type.IsGenericType) return null;
        var kind = type.GetGenericTypeDefinition();
        var inner = type.GetGenericArguments();
        if (kind == typeof(IReadOnlyList<>) || kind == typeof(IEnumerable<>)) return List(inner[0]);
        if (kind == typeof(Lazy<>)) return Maker.For(inner[0], this, nameof(Maker.Lazy));
        if (kind == typeof(Func<>)) return Maker.For(inner[0], this, nameof(Maker.Factory));
        if (kind == typeof(Func<,>)) return Maker.For(inner[1], this, nameof(Maker.FactoryOf), inner[0]);
        return null;
    }

    private Binding? FindBound(Type type) =>
        Bindings(type) is [.., var last] ? last : Parents.Select(parent => parent.FindBound(type)).FirstOrDefault(above => above is not null);

    private Binding[] Bindings(Type type)
    {
        if (!found.TryGetValue(type, out var result))
            found[type] = result = [.. bindings.Where(binding => binding.Contracts.Contains(type))];
        return result;
    }

    private IEnumerable<object> All(Type type) => Parents.SelectMany(parent => parent.All(type))
        .Concat(Bindings(type).Select(binding => binding.Get()))
        .Distinct(ReferenceEqualityComparer.Instance);

    private Array List(Type type)
    {
        var items = All(type).ToArray();
        var list = Array.CreateInstance(type, items.Length);
        items.CopyTo(list, 0);
        return list;
    }

    private static void Try(Action call)
    {
        try
        {
            call();
        }
        catch (Exception exception)
        {
            EventHandlerErrors.Log(exception, call);
        }
    }

    private static string Name(Type type) => type.IsGenericType
        ? $"{type.Name[..type.Name.IndexOf('`')]}<{string.Join(", ", type.GetGenericArguments().Select(Name))}>"
        : type.Name;

    /// <summary>Creates the Lazy and Func wrappers that a constructor can request.</summary>
    private static class Maker
    {
        public static object For(Type type, Container container, string what, Type? argument = null)
        {
            var method = typeof(Maker).GetMethod(what)!;
            method = argument is null ? method.MakeGenericMethod(type) : method.MakeGenericMethod(argument, type);
            return method.Invoke(null, [container])!;
        }

        public static Lazy<T> Lazy<T>(Container container) => new(() => (T)container.Get(typeof(T)));

        public static Func<T> Factory<T>(Container container) =>
            () => container.FindBound(typeof(T)) is { } bound ? (T)bound.Get() : container.Create<T>();

        public static Func<TArgument, T> FactoryOf<TArgument, T>(Container container) => argument =>
            (T)container.Create(container.FindBound(typeof(T))?.Type ?? typeof(T), [argument!]);
    }
}
