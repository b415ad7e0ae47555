/*
 * Turns the JSON text of a storage response into result objects. Each public method gives Read a
 * function that picks the members it needs, and Read parses the text and runs that function inside
 * one try block. The helpers can therefore throw ordinary format, cast or argument exceptions, and
 * callers see them as UnreadableAnswerException. Members looked up through GetMember are found
 * whatever their case.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Sync;

/// <summary>
/// Parses the responses of the storage. Throws if a proxy has sent a web page instead, so that the page is not taken for a file.
/// </summary>
internal static class CloudStorageAnswers
{
    /// <summary>
    /// File names become lower-case keys. Two names that differ only in case make ToDictionary
    /// throw, which rejects the whole list.
    /// </summary>
    public static MetadataListResult ReadList(string text) => Read(text, "a list of files", answer =>
        new MetadataListResult(GetMembers(answer, "inventory").ToDictionary(file => file.Name.ToLowerInvariant(), file =>
            new MetadataResult(((JObject)file.Value).Properties().ToDictionary(field => field.Name, field => TextOf(field.Value))))));

    public static ReadResult ReadFile(string text) => Read(text, "a file", answer =>
        new ReadResult(Convert.FromBase64String(TextOf(GetMember(answer, "file"))), ToMetadata(GetMembers(answer, "metadata"))));

    public static UpdateResult ReadUpdate(string text) => Read(text, "the path of a file", answer =>
        new UpdateResult(TextOf(GetMember(answer, "pathtoresource")), ToMetadata(GetMembers(answer, "metadata"))));

    public static MetadataResult ReadMetadata(string text) => Read(text, "the metadata of a file", answer =>
    {
        // Here the answer itself is the metadata, with no member around it. Names that differ only
        // in case don't fail as they do in ToMetadata: the last one wins.
        var metadata = new Dictionary<string, string>();
        foreach (var field in answer.Properties()) metadata[field.Name.ToLowerInvariant()] = TextOf(field.Value);
        return new MetadataResult(metadata);
    });

    public static Uri ReadSignedAddress(string text) => Read(text, "a signed address", answer =>
    {
        // A relative or malformed address throws UriFormatException, which is a FormatException
        // and so is caught by Read.
        var address = CloudStorageRequests.Raw(TextOf(GetMember(answer, "token")));
        // Plain HTTP passes for a loopback host alone, such as a storage that runs on the same
        // device.
        return address.Scheme == Uri.UriSchemeHttps || address is { Scheme: "http", IsLoopback: true }
            ? address
            : throw new FormatException("The address must use HTTPS, so that nobody else can read the files of a child.");
    });

    private static T Read<T>(string text, string what, Func<JObject, T> read)
    {
        try
        {
            // Without DateParseHandling.None, Json.NET would turn strings that look like dates
            // into date tokens, and TextOf would return them reformatted and in quotes.
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            return read(JObject.Load(reader));
        }
        catch (Exception exception) when (exception is JsonException or FormatException or ArgumentException or InvalidCastException)
        {
            // Leave out the inner exception: its message could quote the file, which is private data of a child.
            throw new UnreadableAnswerException(
                $"The storage should have sent {what}. Parsing {text.Length} characters failed with {exception.GetType().Name}.");
        }
    }

    private static Dictionary<string, string> ToMetadata(IEnumerable<JProperty> members) =>
        members.ToDictionary(field => field.Name.ToLowerInvariant(), field => TextOf(field.Value));

    private static IEnumerable<JProperty> GetMembers(JObject answer, string name) => ((JObject)GetMember(answer, name)).Properties();

    private static JToken GetMember(JObject answer, string name) => answer.GetValue(name, StringComparison.OrdinalIgnoreCase)
        ?? throw new FormatException($"\"{name}\" is missing.");

    /// <summary>
    /// A string loses its quotes, while other values keep their JSON spelling: 12 gives 12 and true
    /// gives true.
    /// </summary>
    private static string TextOf(JToken value) => value.Type == JTokenType.String ? (string)value! : value.ToString(Formatting.None);
}
