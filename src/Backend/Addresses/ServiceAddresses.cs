using System.Text;
using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Where the services outside are found. It is read from one file when the game starts, and neither a link nor an answer of a server
/// can change it. A service without an address is not asked: without the file everything plays offline.
/// </summary>
public sealed class ServiceAddresses
{
    /// <summary>The file beside the program that counts when no other is named.</summary>
    public const string FileName = "services.json";

    /// <summary>Those of a game that is run by a school.</summary>
    [Stored("school")] public SchoolAddresses School { get; init; } = new();

    /// <summary>Those of a game within the family of games.</summary>
    [Stored("family")] public FamilyAddresses Family { get; init; } = new();

    /// <summary>Takes analytics events, which carry the key.</summary>
    [Stored("analytics")] public string Analytics { get; init; } = "";

    [Stored("analyticsKey")] public string AnalyticsKey { get; init; } = "";

    /// <summary>The key for testers whom a link has led from here to another world of the family.</summary>
    [Stored("analyticsTestKey")] public string AnalyticsTestKey { get; init; } = "";

    /// <summary>Takes the reports of those who tell that something is wrong.</summary>
    [Stored("diagnostics")] public string Diagnostics { get; init; } = "";

    /// <summary>Takes what a tester sends of the stored data.</summary>
    [Stored("dataDump")] public string DataDump { get; init; } = "";

    /// <summary>The mail address of those who help testers.</summary>
    [Stored("support")] public string Support { get; init; } = "";

    /// <summary>Takes what players think of the game.</summary>
    [Stored("feedback")] public string Feedback { get; init; } = "";

    /// <summary>Takes the mail address of a parent who plays without an account.</summary>
    [Stored("parents")] public string Parents { get; init; } = "";

    /// <summary>Tells which releases there are.</summary>
    [Stored("releases")] public string Releases { get; init; } = "";

    /// <summary>The films for parents. A slash and the name of the film follow.</summary>
    [Stored("films")] public string Films { get; init; } = "";

    /// <summary>Why nothing of the file counts that somebody has written. Null when all of it counts, or when there is none.</summary>
    public string? Fault { get; init; }

    /// <summary>Fails when the file can't be read, or when it would send secrets through the net in the clear.</summary>
    public static ServiceAddresses Read(string path)
    {
        var text = File.ReadAllText(path);
        var addresses = FieldJsonSerializer.Plain.Deserialize<ServiceAddresses>(text)
            ?? throw new UnreadableDataException($"{path} is empty. It should name the addresses of the services.");
        foreach (var value in JObject.Parse(text).Descendants().OfType<JValue>())
        {
            if (Uri.TryCreate(value.Value as string, UriKind.Absolute, out var uri) && uri is { Scheme: "http", IsLoopback: false })
                throw new UnreadableDataException($"{value.Path} in {path} should begin with https://, unless it is on this machine.");
        }
        return addresses;
    }

    public void Write(string path) =>
        File.WriteAllText(path, FieldJsonSerializer.Plain.Serialize(this, indented: true), new UTF8Encoding(false));
}
