using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>Describes the position of JSON errors without quoting the text, which may be private.</summary>
public static class JsonErrors
{
    public static UnreadableDataException Describe(Type type, int? length, Exception exception)
    {
        var place = exception switch
        {
            JsonReaderException reader => $" at line {reader.LineNumber}, character {reader.LinePosition}, in \"{reader.Path}\"",
            JsonSerializationException { Path.Length: > 0 } member => $" in \"{member.Path}\"",
            _ => "",
        };
        var size = length is null ? "" : $" of {length} characters";
        return new UnreadableDataException($"A text{size} can't be read as {type.Name}: {exception.GetType().Name}{place}.");
    }
}
