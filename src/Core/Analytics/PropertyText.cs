using System.Globalization;

namespace Pawnhollow.Core;

/// <summary>A property as one text: its key, the kind of its value, and the value, with ";" between them.</summary>
internal static class PropertyText
{
    private static readonly Dictionary<string, Type> Kinds = new()
    {
        ["int"] = typeof(int),
        ["bool"] = typeof(bool),
        ["string"] = typeof(string),
        ["float"] = typeof(float),
        ["long"] = typeof(long),
        ["double"] = typeof(double),
    };

    /// <summary>The value itself if it is of one of the kinds, and otherwise its text.</summary>
    public static object Plain(object? value) => value switch
    {
        null => "null",
        _ when Kinds.ContainsValue(value.GetType()) => value,
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    public static string Write(KeyValuePair<string, object> property)
    {
        var value = Plain(property.Value);
        return FormattableString.Invariant($"{property.Key};{Kinds.First(kind => kind.Value == value.GetType()).Key};{value}");
    }

    public static KeyValuePair<string, object> Read(string? text) =>
        text?.Split(';', 3) is [var key, var kind, var value] && Kinds.TryGetValue(kind, out var type)
            ? new(key, Convert.ChangeType(value, type, CultureInfo.InvariantCulture))
            : throw new FormatException("A stored property has no kind of value that is known.");
}
