using System.Globalization;
using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>
/// General JSON serializer: stores all members of an object, private ones included, and the type of a value where it differs from the
/// declared one. Creates only types that are in <see cref="StoredTypes"/>.
/// </summary>
public sealed class JsonTextSerializer(StoredTypes types, Log log) : ISerializer<string>
{
    private readonly JsonSerializer json = JsonSerializer.Create(new JsonSerializerSettings
    {
        ContractResolver = new AllMembersContractResolver(),
        SerializationBinder = new StoredTypeBinder(types),
        TypeNameHandling = TypeNameHandling.Auto,
        ConstructorHandling = ConstructorHandling.AllowNonPublicDefaultConstructor,
        DateParseHandling = DateParseHandling.None,
        Culture = CultureInfo.InvariantCulture,
    });

    public bool IndentSerialization { get; init; }

    public string Serialize(object? value)
    {
        using var text = new StringWriter(CultureInfo.InvariantCulture);
        Serialize(value, text);
        return text.ToString();
    }

    public void Serialize(object? value, TextWriter writer)
    {
        using var target = new JsonTextWriter(writer) { CloseOutput = false };
        if (IndentSerialization) target.Formatting = Formatting.Indented;
        json.Serialize(target, value);
    }

    public T? Deserialize<T>(string form) => Deserialize<T>(new StringReader(form), form.Length);

    public T? Deserialize<T>(TextReader reader) => Deserialize<T>(reader, null);

    private T? Deserialize<T>(TextReader reader, int? length)
    {
        using var source = new JsonTextReader(reader) { DateParseHandling = DateParseHandling.None };
        try
        {
            return json.Deserialize<T>(source);
        }
        catch (Exception exception)
        {
            var failure = JsonErrors.Describe(typeof(T), length, exception);
            log.Error(failure.Message);
            throw failure;
        }
    }
}
