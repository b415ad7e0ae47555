using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Sync;

/// <summary>
/// Reads what a storage answers. When a proxy on the way sends a web page in its place, this fails, and the page is not taken for a file.
/// </summary>
internal static class CloudStorageAnswers
{
    public static MetadataListResult ReadList(string text) => Read(text, "a list of files", answer =>
        new MetadataListResult(Members(answer, "inventory").ToDictionary(file => file.Name.ToLowerInvariant(), file =>
            new MetadataResult(((JObject)file.Value).Properties().ToDictionary(note => note.Name, note => TextOf(note.Value))))));

    public static ReadResult ReadFile(string text) => Read(text, "a file", answer =>
        new ReadResult(Convert.FromBase64String(TextOf(Member(answer, "file"))), Notes(Members(answer, "metadata"))));

    public static UpdateResult ReadUpdate(string text) => Read(text, "the place of a file", answer =>
        new UpdateResult(TextOf(Member(answer, "pathtoresource")), Notes(Members(answer, "metadata"))));

    public static MetadataResult ReadMetadata(string text) => Read(text, "the notes of a file", answer =>
    {
        var notes = new Dictionary<string, string>();
        foreach (var note in answer.Properties()) notes[note.Name.ToLowerInvariant()] = TextOf(note.Value);
        return new MetadataResult(notes);
    });

    public static Uri ReadSignedAddress(string text) => Read(text, "a signed address", answer =>
    {
        var address = CloudStorageRequests.Raw(TextOf(Member(answer, "token")));
        return address.Scheme == Uri.UriSchemeHttps || address is { Scheme: "http", IsLoopback: true }
            ? address
            : throw new FormatException("A child's files go only where nobody else can read them.");
    });

    private static T Read<T>(string text, string what, Func<JObject, T> read)
    {
        try
        {
            using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
            return read(JObject.Load(reader));
        }
        catch (Exception exception) when (exception is JsonException or FormatException or ArgumentException or InvalidCastException)
        {
            // The cause could quote the file, which is a child's.
            throw new UnreadableAnswerException($"The storage should have answered with {what}. {exception.GetType().Name} in {text.Length} characters.");
        }
    }

    private static Dictionary<string, string> Notes(IEnumerable<JProperty> members) =>
        members.ToDictionary(note => note.Name.ToLowerInvariant(), note => TextOf(note.Value));

    private static IEnumerable<JProperty> Members(JObject answer, string name) => ((JObject)Member(answer, name)).Properties();

    private static JToken Member(JObject answer, string name) => answer.GetValue(name, StringComparison.OrdinalIgnoreCase)
        ?? throw new FormatException($"There is no \"{name}\".");

    private static string TextOf(JToken value) => value.Type == JTokenType.String ? (string)value! : value.ToString(Formatting.None);
}
