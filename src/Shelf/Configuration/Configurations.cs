using System.Globalization;
using System.Reflection;

namespace Pawnhollow.Shelf;

/// <summary>Sets properties by name, such as from the rows of a table.</summary>
public static class Configurations
{
    private static readonly char[] LineEnds = ['\r', '\n'];
    private static readonly char[] Separators = [',', ';'];

    /// <summary>
    /// Creates one object per line after the header, which names the properties. Columns without a name are skipped, and empty cells leave
    /// their property unchanged.
    /// </summary>
    public static List<T> Read<T>(string table) where T : class, new()
    {
        var lines = SplitLines(table);
        return lines.Length == 0 ? [] : ReadLines<T>(lines[0].TrimEnd(Separators).Split(Separators), lines.Skip(1));
    }

    /// <summary>Creates one object per line of a table without a header.</summary>
    public static List<T> Read<T>(string table, IReadOnlyList<string> names) where T : class, new() => ReadLines<T>(names, SplitLines(table));

    /// <summary>Creates an object from the values of one row. Extra values are ignored; missing ones throw.</summary>
    public static T Read<T>(IReadOnlyList<string> names, IReadOnlyList<string> values) where T : class, new()
    {
        if (values.Count < names.Count)
            throw new ParsingException($"The row \"{string.Join(';', values)}\" has {values.Count} values for {string.Join(", ", names)}.");
        var config = new T();
        for (var i = 0; i < names.Count; i++)
        {
            if (names[i].Length > 0) config.SetAttribute(names[i], values[i]);
        }
        return config;
    }

    /// <summary>Sets properties from alternating names and values. Does nothing if the number of arguments is odd.</summary>
    public static T SetAttributes<T>(this T config, params IReadOnlyList<object?> parameters) where T : class
    {
        if (parameters.Count % 2 != 0) return config;
        for (var i = 0; i < parameters.Count; i += 2)
        {
            if (parameters[i] is string name) config.SetAttribute(name, parameters[i + 1]);
        }
        return config;
    }

    /// <summary>Sets a property from a value of its type or from text. Null and empty text leave it unchanged.</summary>
    public static void SetAttribute(this object config, string name, object? value)
    {
        var type = config.GetType();
        var property = type.GetProperty(name) ?? throw new FormatException($"Property {name} does not exist in config of type {type.Name}");
        var text = Convert.ToString(value, CultureInfo.InvariantCulture);
        if (string.IsNullOrEmpty(text)) return;
        try
        {
            property.SetValue(config, property.PropertyType.IsInstanceOfType(value) ? value
                : property.PropertyType.IsEnum && Enum.IsDefined(property.PropertyType, text) ? Enum.Parse(property.PropertyType, text)
                : Convert.ChangeType(value, property.PropertyType, CultureInfo.InvariantCulture));
        }
        catch (Exception exception) when (exception is not TargetInvocationException)
        {
            throw new FormatException($"Property {name} does not accept {text} as a value in config of type {type.Name}", exception);
        }
    }

    /// <summary>Returns null if there is no such property.</summary>
    public static object? GetAttribute(this object config, string name) => config.GetType().GetProperty(name)?.GetValue(config);

    /// <summary>Returns the default value if there is no such property or it has another type.</summary>
    public static T? GetAttribute<T>(this object config, string name) => config.GetAttribute(name) is T value ? value : default;

    public static List<object?> GetAttributes(this object config, params IEnumerable<string> names) => [.. names.Select(config.GetAttribute)];

    /// <summary>Copies properties from another object: those with the given names, or all.</summary>
    public static T Merge<T>(this T config, object other, params IReadOnlyCollection<string> names) where T : class
    {
        foreach (var property in other.GetType().GetProperties())
        {
            if (names.Count == 0 || names.Contains(property.Name)) config.SetAttribute(property.Name, property.GetValue(other));
        }
        return config;
    }

    private static string[] SplitLines(string table) => table.Split(LineEnds, StringSplitOptions.RemoveEmptyEntries);

    private static List<T> ReadLines<T>(IReadOnlyList<string> names, IEnumerable<string> lines) where T : class, new() =>
        [.. lines.Select(line => Read<T>(names, line.Split(Separators)))];
}
