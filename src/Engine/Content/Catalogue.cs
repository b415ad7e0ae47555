using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>
/// Registry of all game content by name, filled by the Content project. The names are data: maps, saves and texts use them. For a
/// missing entry, <see cref="Find{T}"/> returns null; <see cref="Get{T}"/> returns a visible placeholder and logs an error.
/// </summary>
public sealed class Catalogue(Log log)
{
    private readonly Dictionary<(Type, string), Lazy<object>> entries = [];
    private readonly Dictionary<Type, Func<string, object?>> loaders = [];
    private readonly Dictionary<Type, Func<string, string>> places = [];
    private readonly Dictionary<Type, Func<string, object>> standIns = [];

    /// <summary>Placeholders returned so far. Kept so that each missing entry is logged only once.</summary>
    private readonly Dictionary<(Type, string), object> missed = [];

    /// <summary>For code that builds objects from entries and reports errors in them.</summary>
    public Log Log => log;

    public void Add<T>(string name, T entry) where T : class => Add(name, () => entry);

    /// <summary>Creates the entry on first use. All callers share it.</summary>
    public void Add<T>(string name, Func<T> make) where T : class
    {
        if (!entries.TryAdd((typeof(T), name), new Lazy<object>(make)))
            throw new ArgumentException($"There are two entries \"{name}\" of the kind {typeof(T).Name}.", nameof(name));
    }

    /// <summary>Adds the public scenes of an assembly that have a parameterless constructor, by class name.</summary>
    public void AddScenes(Assembly assembly)
    {
        foreach (var type in assembly.GetExportedTypes())
        {
            if (type.IsSubclassOf(typeof(SceneTemplate)) && type.GetConstructor([]) is not null)
                Add(type.Name, () => (SceneTemplate)Activator.CreateInstance(type)!);
        }
    }

    /// <summary>
    /// Sets how to load entries that were not added, such as files. <paramref name="where"/> gives their location for error messages.
    /// </summary>
    public void AddLoader<T>(Func<string, T?> load, Func<string, string>? where = null) where T : class
    {
        loaders[typeof(T)] = load;
        if (where is not null) places[typeof(T)] = where;
    }

    /// <summary>Sets the placeholder for missing entries of a type, so that the game continues and the gap is visible.</summary>
    public void AddPlaceholder<T>(Func<string, T> make) where T : class => standIns[typeof(T)] = make;

    public T? Find<T>(string name) where T : class
    {
        if (entries.TryGetValue((typeof(T), name), out var entry)) return (T)entry.Value;
        if (!loaders.TryGetValue(typeof(T), out var load) || load(name) is not T loaded) return null;
        entries[(typeof(T), name)] = new Lazy<object>(loaded);
        return loaded;
    }

    public T Get<T>(string name) where T : class
    {
        if (entries.TryGetValue((typeof(T), name), out var entry)) return (T)entry.Value;
        if (missed.TryGetValue((typeof(T), name), out var known)) return (T)known;
        if (Find<T>(name) is { } found) return found;
        var standIn = CreatePlaceholder<T>(name);
        missed.Add((typeof(T), name), standIn);
        log.Error(Explain<T>(name));
        return standIn;
    }

    /// <summary>Creates the placeholder for a missing entry. Throws if its type has none.</summary>
    public T CreatePlaceholder<T>(string name) where T : class => standIns.TryGetValue(typeof(T), out var make)
        ? (T)make(name)
        : throw new KeyNotFoundException($"{Missing<T>(name)}, and this type has no placeholder.{Nearest<T>(name)}");

    /// <summary>Error message for a missing entry: type, name, location and similar names.</summary>
    public string Explain<T>(string name) where T : class => $"{Missing<T>(name)}.{Nearest<T>(name)}";

    /// <summary>Whether the entry exists. Does not create an added entry, but may load a file. A missing entry is not logged.</summary>
    public bool Has<T>(string name) where T : class => entries.ContainsKey((typeof(T), name)) || Find<T>(name) is not null;

    /// <summary>Names of all entries added or loaded so far, in that order.</summary>
    public IEnumerable<string> Names<T>() => entries.Keys.Where(key => key.Item1 == typeof(T)).Select(key => key.Item2);

    /// <summary>All entries added or loaded so far, for content checks.</summary>
    public IReadOnlyList<(Type Kind, string Name, Lazy<object> Value)> Entries =>
        [.. entries.Select(entry => (entry.Key.Item1, entry.Key.Item2, entry.Value))];

    public IEnumerable<T> All<T>() where T : class => Names<T>().ToArray().Select(name => Find<T>(name)!);

    private string Missing<T>(string name) =>
        $"There is no {typeof(T).Name} \"{name}\"{(places.TryGetValue(typeof(T), out var where) ? $" in {where(name)}" : "")}";

    private string Nearest<T>(string name)
    {
        var near = Names<T>().Where(known => known.Contains(name, StringComparison.OrdinalIgnoreCase)
            || name.Contains(known, StringComparison.OrdinalIgnoreCase)).Take(3).ToArray();
        return near.Length > 0 ? $" Did you mean {string.Join(" or ", near)}?" : "";
    }
}
