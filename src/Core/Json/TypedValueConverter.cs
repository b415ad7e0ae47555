using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>
/// Reads an object as the kind that is written beside it, if the table knows that kind. An unknown one, written by a newer
/// version of the game, is kept as it stands and written back.
/// </summary>
internal sealed class TypedValueConverter(StoredTypes types) : JsonConverter
{
    private const string TypeName = "$type";

    public override bool CanWrite => false;

    public override bool CanConvert(Type objectType) => true;

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        var token = JToken.ReadFrom(reader);
        if (token is not JObject value) return token.Type == JTokenType.Null ? null : token;
        // Texts are known by their form alone, so that a file can be written by hand.
        if (value is { Count: 1, First: JProperty { Name: "wrapped", Value: JValue { Value: string text } } })
            return new StringWrapper { Wrapped = text };
        if (value[TypeName] is not JValue { Value: string name } || types.Find(name) is not { } type) return value;
        value.Remove(TypeName);
        return value.ToObject(type, serializer);
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();
}
