using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>
/// JSON serializer for saved data. Writes the [Stored] members of an object under their stored names. Members that are missing in the JSON
/// keep their value.
/// </summary>
public sealed class FieldJsonSerializer : ISerializer<string>
{
    private readonly StoredTypes types;
    private readonly StoredContractResolver resolver;
    private readonly JsonSerializer json;

    public FieldJsonSerializer(StoredTypes types)
    {
        this.types = types;
        resolver = new StoredContractResolver(types);
        json = Create();
    }

    /// <summary>For records, which contain no type names.</summary>
    public static FieldJsonSerializer Untyped { get; } = new(new StoredTypes());

    public string Serialize(object? value) => Serialize(value, indented: false);

    public string Serialize(object? value, bool indented)
    {
        using var text = new StringWriter(CultureInfo.InvariantCulture);
        using var writer = new JsonTextWriter(text) { ArrayPool = CharPool.Shared };
        if (indented) writer.Formatting = Formatting.Indented;
        json.Serialize(writer, value);
        return text.ToString();
    }

    public T? Deserialize<T>(string form) => (T?)Deserialize(form, typeof(T));

    public object? Deserialize(string text, Type type)
    {
        using var reader = Reader(text);
        try
        {
            return json.Deserialize(reader, type);
        }
        catch (Exception exception)
        {
            throw JsonErrors.Describe(type, text.Length, exception);
        }
    }

    /// <summary>Reads the JSON into an existing object.</summary>
    public void Overwrite(string text, object target)
    {
        using var reader = Reader(text);
        try
        {
            json.Populate(reader, target);
        }
        catch (Exception exception)
        {
            throw JsonErrors.Describe(target.GetType(), text.Length, exception);
        }
    }

    /// <summary>Reads as much as possible of a damaged text and reports the lost parts. Returns null if nothing is readable.</summary>
    public T? Salvage<T>(string text, Action<string> lost)
    {
        using var whole = new JTokenWriter();
        using (var reader = Reader(text))
        {
            try
            {
                whole.WriteToken(reader);
                // The reader reports no error if the text ends after a complete value.
                if (reader.Depth > 0) throw new JsonReaderException("The text ends before its last bracket.");
            }
            catch (JsonException)
            {
                lost($"everything after line {reader.LineNumber}, character {reader.LinePosition}");
            }
        }
        whole.Close();
        if (whole.Token is not JObject { HasValues: true } found) return default;
        var tolerant = Create();
        tolerant.Error += (_, problem) =>
        {
            lost(problem.ErrorContext.Path);
            problem.ErrorContext.Handled = true;
        };
        return found.ToObject<T>(tolerant);
    }

    /// <summary>
    /// Throws if the type is missing in <see cref="StoredTypes"/>, so that the object could not be read back. Objects of unknown types,
    /// kept as JSON, are fine.
    /// </summary>
    internal void CheckType(object value)
    {
        if (value is not JToken) types.NameOf(value.GetType());
    }

    private static JsonTextReader Reader(string text) => new(new StringReader(text))
    {
        DateParseHandling = DateParseHandling.None,
        ArrayPool = CharPool.Shared,
    };

    private JsonSerializer Create() => JsonSerializer.Create(new JsonSerializerSettings
    {
        ContractResolver = resolver,
        SerializationBinder = new StoredTypeBinder(types),
        ConstructorHandling = ConstructorHandling.AllowNonPublicDefaultConstructor,
        ObjectCreationHandling = ObjectCreationHandling.Replace,
        DateParseHandling = DateParseHandling.None,
        FloatFormatHandling = FloatFormatHandling.String,
        Culture = CultureInfo.InvariantCulture,
        CheckAdditionalContent = true,
    });
}
