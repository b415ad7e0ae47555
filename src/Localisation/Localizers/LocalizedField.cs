using System.Collections;
using System.Reflection;
using Pawnhollow.Core;

namespace Pawnhollow.Localisation;

/// <summary>A member of an object, and the key of the text, picture, sound or font that belongs in it.</summary>
/// <param name="name">Of a field or a property, public or not.</param>
/// <param name="arguments">For the places in a text.</param>
public sealed class LocalizedField(string name, string key = "", params object[] arguments)
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private FieldInfo? ownField;
    private PropertyInfo? ownProperty;

    public string Name => name;

    public string Key { get; set; } = key;

    public object[] Arguments { get; set; } = arguments;

    /// <summary>The object whose member it is, once that is known. It stays with the first one.</summary>
    public object? Container { get; private set; }

    public bool IsInitialized => FieldType is not null;

    /// <summary>The type with which the member was declared: it says what is looked up.</summary>
    public Type? FieldType => ownField?.FieldType ?? ownProperty?.PropertyType;

    /// <summary>Whether the member holds localisable objects. Then their members are localised, and not this one.</summary>
    public bool IsNested => FieldType is { } type && (Implements(type, typeof(ILocalizable)) || IsEnumerableLocalizable(type));

    /// <summary>What a nested member holds now.</summary>
    public IEnumerable<ILocalizable> Below => !IsNested ? [] : GetValue() switch
    {
        ILocalizable one => [one],
        IEnumerable many => many.OfType<ILocalizable>(),
        _ => [],
    };

    /// <summary>Finds the member, and those of the objects that it holds.</summary>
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
        foreach (var below in Below)
        {
            foreach (var own in below.LocalizedFields) own.Initialize(below);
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

    /// <summary>No contract counts as implementing itself.</summary>
    internal static bool Implements(Type type, Type contract) => type.GetInterfaces().Contains(contract);

    /// <summary>An array or a list of localisable objects.</summary>
    internal static bool IsEnumerableLocalizable(Type type) => type.IsArray
        ? Implements(type.GetElementType()!, typeof(ILocalizable))
        : Implements(type, typeof(IList)) && type.IsGenericType && Implements(type.GetGenericArguments()[0], typeof(ILocalizable));

    private static InvalidOperationException NotReady() => new("Impossible to set a value: the field was not properly initialized");
}
