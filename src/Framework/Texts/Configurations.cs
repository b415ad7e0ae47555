using System.Globalization;
using System.Reflection;

namespace Pawnhollow.Framework;

/// <summary>Fills objects by the names of their properties, such as from the rows of a table.</summary>
public static class Configurations
{
    private static readonly char[] LineEnds = ['\r', '\n'];
    private static readonly char[] Separators = [',', ';'];

    /// <summary>One object for each line behind the first, which names the properties. An empty cell leaves its property alone.</summary>
    public static List<T> Read<T>(string table) where T : class, new()
    {
        var lines = table.Split(LineEnds, StringSplitOptions.RemoveEmptyEntries).Select(line => line.Trim(Separators)).ToArray();
        if (lines.Length == 0) return [];
        var names = lines[0].Split(Separators, StringSplitOptions.RemoveEmptyEntries);
        return [.. lines.Skip(1).Select(Fill)];

        T Fill(string line)
        {
            var (config, values) = (new T(), line.Split(Separators));
            for (var i = 0; i < names.Length && i < values.Length; i++) config.SetAttribute(names[i], values[i]);
            return config;
        }
    }

    /// <summary>Sets a property from a value of its type or from text; nothing and an empty text leave it as it is.</summary>
    public static void SetAttribute(this object config, string name, object? value)
    {
        var type = config.GetType();
        var property = type.GetProperty(name) ?? throw new FormatException($"Property {name} does not exist in config of type {type.Name}");
        var text = Convert.ToString(value, CultureInfo.InvariantCulture);
        if (string.IsNullOrEmpty(text)) return;
        try
        {
            property.SetValue(config, property.PropertyType.IsInstanceOfType(value) ? value
                : property.PropertyType.IsEnum ? Enum.Parse(property.PropertyType, text)
                : Convert.ChangeType(value, property.PropertyType, CultureInfo.InvariantCulture));
        }
        catch (Exception exception) when (exception is not TargetInvocationException)
        {
            throw new FormatException($"Property {name} does not accept {text} as a value in config of type {type.Name}", exception);
        }
    }

    /// <summary>Null when there is no such property.</summary>
    public static object? GetAttribute(this object config, string name) => config.GetType().GetProperty(name)?.GetValue(config);

    /// <summary>Takes over the properties of another object: those with these names, or all.</summary>
    public static void Merge(this object config, object other, params IReadOnlyCollection<string> names)
    {
        foreach (var property in other.GetType().GetProperties())
        {
            if (names.Count == 0 || names.Contains(property.Name)) config.SetAttribute(property.Name, property.GetValue(other));
        }
    }
}
