using System.Globalization;

namespace Pawnhollow.Core;

/// <summary>Converts an analytics property to text and back: key, type and value, separated by ";".</summary>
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

    /// <summary>Returns the value itself if its type is supported, otherwise its text.</summary>
    public static object ToSupportedValue(object? value) => value switch
    {
        null => "null",
        _ when Kinds.ContainsValue(value.GetType()) => value,
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    public static string Write(KeyValuePair<string, object> property)
    {
        var value = ToSupportedValue(property.Value);
        return FormattableString.Invariant($"{property.Key};{Kinds.First(kind => kind.Value == value.GetType()).Key};{value}");
    }

    public static KeyValuePair<string, object> Read(string? text) =>
        text?.Split(';', 3) is [var key, var kind, var value] && Kinds.TryGetValue(kind, out var type)
            ? new(key, Convert.ChangeType(value, type, CultureInfo.InvariantCulture))
            : throw new FormatException("A stored analytics property has an unknown type.");
}
