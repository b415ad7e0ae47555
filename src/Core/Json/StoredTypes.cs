using System.Reflection;

namespace Pawnhollow.Core;

/// <summary>
/// The kinds of objects that a file may name. Nothing else is ever made because a text asks for it. Each room adds its own
/// when the game is put together.
/// </summary>
public sealed class StoredTypes
{
    private readonly Dictionary<string, Type> types = [];
    private readonly Dictionary<Type, string> names = [];

    public StoredTypes() => Add<StringWrapper>();

    /// <summary>The class says by which name it is stored.</summary>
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
        $"{type.Name} can't be stored with its kind: add it to the {nameof(StoredTypes)} where the game is put together.");
}
