using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Custom properties of a map element, set in the map editor: texts, numbers, flags and references to objects.</summary>
public sealed class MapProperties(string where, IReadOnlyDictionary<string, string> values)
{
    private readonly ConcurrentDictionary<string, bool> readNames = [];

    /// <summary>Location for error messages: file, layer and object.</summary>
    public string Where => where;

    public IEnumerable<string> Names => values.Keys;

    /// <summary>Names of properties that were never read. Once the map is built, these are misspelt or obsolete.</summary>
    public IEnumerable<string> Unused => values.Keys.Except(readNames.Keys);

    public string? Find(string name)
    {
        if (!values.TryGetValue(name, out var text)) return null;
        readNames.TryAdd(name, true);
        return text;
    }

    public string Text(string name, string fallback = "") => Find(name) ?? fallback;

    public bool Flag(string name, bool fallback = false) => Read<bool>(name, fallback, "true or false", bool.TryParse);

    public int Int(string name, int fallback = 0) => Number(name, fallback, "a whole number");

    public float Float(string name, float fallback = 0) => Number(name, fallback, "a number");

    /// <summary>ID of the object that this property refers to, or 0.</summary>
    public int Object(string name) => Number(name, 0, "an object");

    private T Number<T>(string name, T fallback, string expected) where T : INumber<T> =>
        Read(name, fallback, expected, (string text, out T value) => T.TryParse(text, CultureInfo.InvariantCulture, out value!));

    private T Read<T>(string name, T fallback, string expected, TryRead<T> read)
    {
        if (Find(name) is not { Length: > 0 } text) return fallback;
        return read(text, out var value)
            ? value
            : throw new MapException($"{where}: \"{name}\" is \"{text}\", but {expected} was expected.");
    }

    private delegate bool TryRead<T>(string text, out T value);
}
