using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>
/// Parses the JSON response of a service. Rejects texts, lists and nesting above a limit before any object is created. A response can't
/// decide which types are created.
/// </summary>
public static class ServiceAnswer
{
    /// <summary>Maximum length of a text, such as a name, an address or a token.</summary>
    public const int MaxTextLength = 20_000;

    /// <summary>Maximum number of entries in a list or an object.</summary>
    public const int MaxEntries = 1000;

    private const int MaxLevels = 32;

    public static T Read<T>(string answer) =>
        Find<T>(answer) ?? throw new UnreadableAnswerException($"Expected a {typeof(T).Name}, but the service has sent no value.");

    /// <summary>Like <see cref="Read"/>, but returns null if the response has no value.</summary>
    public static T? Find<T>(string answer)
    {
        try
        {
            Check(answer);
            return FieldJsonSerializer.Untyped.Deserialize<T>(answer);
        }
        catch (JsonException exception)
        {
            throw new UnreadableAnswerException(JsonErrors.Describe(typeof(T), answer.Length, exception).Message);
        }
        catch (UnreadableDataException exception)
        {
            throw new UnreadableAnswerException($"The response of the service is not a valid {typeof(T).Name}. {exception.Message}", exception);
        }
    }

    private static void Check(string answer)
    {
        using var reader = new JsonTextReader(new StringReader(answer)) { MaxDepth = MaxLevels, DateParseHandling = DateParseHandling.None };
        var entries = new Stack<int>();
        while (reader.Read())
        {
            if (reader.Value is string { Length: > MaxTextLength } text)
                throw new UnreadableDataException($"\"{reader.Path}\" has {text.Length} letters. The maximum is {MaxTextLength}.");
            if (reader.TokenType is JsonToken.EndArray or JsonToken.EndObject) entries.Pop();
            else if (reader.TokenType is not (JsonToken.PropertyName or JsonToken.Comment) && entries.TryPop(out var count))
            {
                if (count == MaxEntries) throw new UnreadableDataException($"\"{reader.Path}\" is one more than the {MaxEntries} entries that are allowed.");
                entries.Push(count + 1);
            }
            if (reader.TokenType is JsonToken.StartArray or JsonToken.StartObject) entries.Push(0);
        }
    }
}
