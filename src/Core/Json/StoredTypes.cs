using System.Reflection;

namespace Pawnhollow.Core;

/// <summary>The types that a type name in a file may create; no others, for security. Each project adds its own types at startup.</summary>
public sealed class StoredTypes
{
    private readonly Dictionary<string, Type> types = [];
    private readonly Dictionary<Type, string> names = [];

    public StoredTypes() => Add<StringWrapper>();

    /// <summary>Takes the name from the [Stored] attribute of the class.</summary>
    public StoredTypes Add<T>()
    {
        var name = typeof(T).GetCustomAttribute<StoredAttribute>()?.Name
            ?? throw new ArgumentException($"{typeof(T).Name} has no stored name: mark it with [Stored(\"...\")].");
        if (names.ContainsKey(typeof(T))) return this;
        if (!types.TryAdd(name, typeof(T)))
            throw new ArgumentException($"{typeof(T).Name} and {types[name].Name} are both stored as \"{name}\".");
        names.Add(typeof(T), name);
        return this;
    }

    public Type? Find(string name) => types.GetValueOrDefault(name);

    public string NameOf(Type type) => names.GetValueOrDefault(type) ?? throw new ArgumentException(
        $"{type.Name} can't be stored with its type name: add it to {nameof(StoredTypes)} at startup.");
}
