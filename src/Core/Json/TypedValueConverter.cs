using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>
/// Creates an object of the type that is named beside it. If the type is unknown, because a newer version has written it, keeps the JSON
/// and writes it back.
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
        // Texts need no type name, so that a file can be written by hand.
        if (value is { Count: 1, First: JProperty { Name: "wrapped", Value: JValue { Value: string text } } })
            return new StringWrapper { Wrapped = text };
        if (value[TypeName] is not JValue { Value: string name } || types.Find(name) is not { } type) return value;
        value.Remove(TypeName);
        return value.ToObject(type, serializer);
    }

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();
}
