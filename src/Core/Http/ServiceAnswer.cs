using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>
/// Reads what a service answers in JSON. Texts, lists and levels that are larger than any that a service has to say are refused before anything
/// is built of them, and what it says never decides which kinds of objects are made.
/// </summary>
public static class ServiceAnswer
{
    /// <summary>Of a name, an address or a token, in letters.</summary>
    public const int LongestText = 20_000;

    /// <summary>Of pupils, children or releases.</summary>
    public const int MaxEntries = 1000;

    private const int MaxLevels = 32;

    public static T Read<T>(string answer) =>
        Find<T>(answer) ?? throw new UnreadableAnswerException($"A service has answered nothing where a {typeof(T).Name} was expected.");

    /// <summary>The same, where a service may also say that there is none.</summary>
    public static T? Find<T>(string answer)
    {
        try
        {
            Check(answer);
            return FieldJsonSerializer.Plain.Deserialize<T>(answer);
        }
        catch (JsonException exception)
        {
            throw new UnreadableAnswerException(JsonErrors.Describe(typeof(T), answer.Length, exception).Message);
        }
        catch (UnreadableDataException exception)
        {
            throw new UnreadableAnswerException($"A service has answered something else than a {typeof(T).Name}. {exception.Message}", exception);
        }
    }

    private static void Check(string answer)
    {
        using var reader = new JsonTextReader(new StringReader(answer)) { MaxDepth = MaxLevels, DateParseHandling = DateParseHandling.None };
        var entries = new Stack<int>();
        while (reader.Read())
        {
            if (reader.Value is string { Length: > LongestText } text)
                throw new UnreadableDataException($"\"{reader.Path}\" has {text.Length} letters, and may have {LongestText}.");
            if (reader.TokenType is JsonToken.EndArray or JsonToken.EndObject) entries.Pop();
            else if (reader.TokenType is not (JsonToken.PropertyName or JsonToken.Comment) && entries.TryPop(out var count))
            {
                if (count == MaxEntries) throw new UnreadableDataException($"\"{reader.Path}\" is one more than the {MaxEntries} that may stand there.");
                entries.Push(count + 1);
            }
            if (reader.TokenType is JsonToken.StartArray or JsonToken.StartObject) entries.Push(0);
        }
    }
}
