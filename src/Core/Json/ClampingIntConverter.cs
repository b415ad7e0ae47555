using System.Globalization;
using System.Numerics;
using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>Reads a number outside the range of an int as the nearest int. One overflow should not make a whole save unreadable.</summary>
internal sealed class ClampingIntConverter : JsonConverter
{
    public static ClampingIntConverter Shared { get; } = new();

    public override bool CanWrite => false;

    public static int Fit(BigInteger number) => (int)BigInteger.Clamp(number, int.MinValue, int.MaxValue);

    public override bool CanConvert(Type objectType) => objectType == typeof(int);

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) => reader.Value switch
    {
        null => null,
        long number => Fit(number),
        BigInteger number => Fit(number),
        string text when int.TryParse(text, CultureInfo.InvariantCulture, out var number) => number,
        double number when double.IsInteger(number) => Fit(new BigInteger(number)),
        _ => throw new JsonSerializationException("The value is not a whole number.", reader.Path, 0, 0, null),
    };

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();
}
