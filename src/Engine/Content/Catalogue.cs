using System.Reflection;

namespace Pawnhollow.Engine;

/// <summary>
/// All that ships with the game, under names that are data: maps, saves and texts use them. Content fills it.
/// <see cref="Find{T}"/> gives null for what is missing, <see cref="Get{T}"/> a visible stand-in and one line in the log.
/// </summary>
public sealed class Catalogue(Log log)
{
    private readonly Dictionary<(Type, string), Lazy<object>> entries = [];
    private readonly Dictionary<Type, Func<string, object?>> loaders = [];
    private readonly Dictionary<Type, Func<string, string>> places = [];
    private readonly Dictionary<Type, Func<string, object>> standIns = [];

    /// <summary>What stands in for those that were asked for in vain.</summary>
    private readonly Dictionary<(Type, string), object> missed = [];

    /// <summary>For those who build something from what they find here, and have to say what is wrong with it.</summary>
    public Log Log => log;

    public void Add<T>(string name, T entry) where T : class => Add(name, () => entry);

    /// <summary>Made on first need; from then on everybody gets the same one.</summary>
    public void Add<T>(string name, Func<T> make) where T : class
    {
        if (!entries.TryAdd((typeof(T), name), new Lazy<object>(make)))
            throw new ArgumentException($"There are two entries \"{name}\" of the kind {typeof(T).Name}.", nameof(name));
    }

    /// <summary>All scenes of a room that can be made without being told anything. Each goes by the name of its class.</summary>
    public void AddScenes(Assembly room)
    {
        foreach (var type in room.GetExportedTypes())
        {
            if (type.IsSubclassOf(typeof(SceneTemplate)) && type.GetConstructor([]) is not null)
                Add(type.Name, () => (SceneTemplate)Activator.CreateInstance(type)!);
        }
    }

    /// <summary>Where to look for things of a kind that were not added by hand, such as files, and what to call that place.</summary>
    public void AddLoader<T>(Func<string, T?> load, Func<string, string>? where = null) where T : class
    {
        loaders[typeof(T)] = load;
        if (where is not null) places[typeof(T)] = where;
    }

    /// <summary>What to show in place of a missing thing, so that the game goes on and everybody sees the gap.</summary>
    public void AddStandIn<T>(Func<string, T> make) where T : class => standIns[typeof(T)] = make;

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
        var standIn = StandIn<T>(name);
        missed.Add((typeof(T), name), standIn);
        log.Error(Explain<T>(name));
        return standIn;
    }

    /// <summary>What is shown in place of a missing thing of this kind.</summary>
    public T StandIn<T>(string name) where T : class => standIns.TryGetValue(typeof(T), out var make)
        ? (T)make(name)
        : throw new KeyNotFoundException($"{Missing<T>(name)}, and nothing stands in for one.{Nearest<T>(name)}");

    /// <summary>Says of something missing what was looked for, where, and what is called nearly so.</summary>
    public string Explain<T>(string name) where T : class => $"{Missing<T>(name)}.{Nearest<T>(name)}";

    /// <summary>Whether it exists; asking makes nothing and writes nothing.</summary>
    public bool Has<T>(string name) where T : class => entries.ContainsKey((typeof(T), name)) || Find<T>(name) is not null;

    /// <summary>The names of all that was added by hand or looked up so far, in that order.</summary>
    public IEnumerable<string> Names<T>() => entries.Keys.Where(key => key.Item1 == typeof(T)).Select(key => key.Item2);

    /// <summary>All that was added by hand or looked up so far, for those who check it.</summary>
    public IReadOnlyList<(Type Kind, string Name, Lazy<object> Thing)> Entries =>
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
