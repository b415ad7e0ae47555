using System.Collections;
using System.Reflection;
using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>A member of an object, and the key of its localised text, picture, sound or font.</summary>
/// <param name="name">Name of a field or a property, which may be private.</param>
/// <param name="arguments">Values for the placeholders in a text.</param>
public sealed class LocalizedField(string name, string key = "", params object[] arguments)
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private FieldInfo? ownField;
    private PropertyInfo? ownProperty;

    public string Name => name;

    public string Key { get; set; } = key;

    public object[] Arguments { get; set; } = arguments;

    /// <summary>The object that has the member; null until <see cref="Initialize"/>. It never changes afterwards.</summary>
    public object? Container { get; private set; }

    public bool IsInitialized => FieldType is not null;

    /// <summary>Declared type of the member. It decides which type of value is looked up.</summary>
    public Type? FieldType => ownField?.FieldType ?? ownProperty?.PropertyType;

    /// <summary>Whether the member contains localisable objects. Then their members are localised instead of this one.</summary>
    public bool IsNested => FieldType is { } type && (Implements(type, typeof(ILocalizable)) || IsEnumerableLocalizable(type));

    /// <summary>The localisable objects that a nested member contains.</summary>
    public IEnumerable<ILocalizable> NestedObjects => !IsNested ? [] : GetValue() switch
    {
        ILocalizable one => [one],
        IEnumerable many => many.OfType<ILocalizable>(),
        _ => [],
    };

    /// <summary>Finds the member by its name, and the members of the objects that it contains.</summary>
    public void Initialize(object container)
    {
        if (!IsInitialized)
        {
            ownField = TypeUtils.GetField(container.GetType(), name, Any, true);
            if (ownField is null) ownProperty = TypeUtils.GetProperty(container.GetType(), name, Any, true);
            if (!IsInitialized)
                throw new InvalidOperationException($"The field with name {name} cannot be found in Localizable object {container}");
            Container = container;
        }
        foreach (var nested in NestedObjects)
        {
            foreach (var own in nested.LocalizedFields) own.Initialize(nested);
        }
    }

    public object? GetValue()
    {
        if (!IsInitialized) throw NotReady();
        return ownField is not null ? ownField.GetValue(Container) : ownProperty!.GetValue(Container);
    }

    public void SetValue(object? value)
    {
        if (!IsInitialized) throw NotReady();
        if (ownField is not null) ownField.SetValue(Container, value);
        else ownProperty!.SetValue(Container, value);
    }

    public override string ToString() => $"{Container}.{name}";

    /// <summary>Whether a type implements an interface. The interface itself does not count.</summary>
    internal static bool Implements(Type type, Type contract) => type.GetInterfaces().Contains(contract);

    /// <summary>Whether a type is an array or a generic list of localisable objects.</summary>
    internal static bool IsEnumerableLocalizable(Type type) => type.IsArray
        ? Implements(type.GetElementType()!, typeof(ILocalizable))
        : Implements(type, typeof(IList)) && type.IsGenericType && Implements(type.GetGenericArguments()[0], typeof(ILocalizable));

    private static InvalidOperationException NotReady() => new("Can't access the value: the field is not initialized");
}
