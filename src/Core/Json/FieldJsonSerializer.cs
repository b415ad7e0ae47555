using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>
/// The JSON of all that is saved: the marked members of an object under their stored names. What the text does not hold
/// keeps its value.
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

    /// <summary>For records, which name no kinds of objects.</summary>
    public static FieldJsonSerializer Plain { get; } = new(new StoredTypes());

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

    /// <summary>Writes what the text holds into an object that exists.</summary>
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

    /// <summary>
    /// Reads as much of a damaged text as there is, and tells the places that are lost. Null when nothing can be read. In a torn
    /// text all behind one place is lost.
    /// </summary>
    public T? Salvage<T>(string text, Action<string> lost, out bool isTorn)
    {
        isTorn = false;
        using var whole = new JTokenWriter();
        using (var reader = Reader(text))
        {
            try
            {
                whole.WriteToken(reader);
                // What ends behind a whole value is no error to the reader.
                if (reader.Depth > 0) throw new JsonReaderException("It ends before its last bracket.");
            }
            catch (JsonException)
            {
                isTorn = true;
                lost($"all behind line {reader.LineNumber}, character {reader.LinePosition}");
            }
        }
        whole.Close();
        if (whole.Token is not JObject { HasValues: true } found)
        {
            isTorn = true;
            return default;
        }
        var tolerant = Create();
        tolerant.Error += (_, problem) =>
        {
            lost(problem.ErrorContext.Path);
            problem.ErrorContext.Handled = true;
        };
        return found.ToObject<T>(tolerant);
    }

    /// <summary>Fails when a storage could not read such an object back. What was kept as it stands can be.</summary>
    internal void Check(object value)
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
