using System.Text;
using Newtonsoft.Json.Linq;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Addresses of all external services, read from one file at startup. Links and server responses can't change them. A service without an
/// address is not called, so without the file the game is offline. It makes no difference whether an address in the file ends with a slash.
/// </summary>
public sealed class ServiceAddresses
{
    /// <summary>Default file, in the folder of the program.</summary>
    public const string FileName = "services.json";

    [Stored("school")] public SchoolAddresses School { get; init; } = new();

    [Stored("family")] public FamilyAddresses Family { get; init; } = new();

    /// <summary>Address for analytics events. Each upload contains <see cref="AnalyticsKey"/>.</summary>
    [Stored("analytics")] public string Analytics { get; init; } = "";

    [Stored("analyticsKey")] public string AnalyticsKey { get; init; } = "";

    /// <summary>Analytics key for testers who have chosen test analytics or another server environment for family accounts.</summary>
    [Stored("analyticsTestKey")] public string AnalyticsTestKey { get; init; } = "";

    /// <summary>Address for problem reports.</summary>
    [Stored("diagnostics")] public string Diagnostics { get; init; } = "";

    /// <summary>Address for dumps of the stored data, which testers send.</summary>
    [Stored("dataDump")] public string DataDump { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Email address of the support.</summary>
    [Stored("support")] public string Support { get; init; } = "";

    /// <summary>Address for feedback about the game.</summary>
    [Stored("feedback")] public string Feedback { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Address of the service that stores the email address of a parent without an account.</summary>
    [Stored("parents")] public string Parents { get; init; } = "";

    /// <summary>Address of the list of available releases.</summary>
    [Stored("releases")] public string Releases { get; init => field = value.TrimEnd('/'); } = "";

    /// <summary>Whether there is no file.</summary>
    public bool IsMissing { get; init; }

    /// <summary>
    /// Why nothing can be sent: the whole file was rejected, or is missing although there must be one. Null if the game is meant to be offline.
    /// </summary>
    public string? Fault { get; set; }

    /// <summary>
    /// Throws if the file can't be read or has any mistake. An address must not send data unencrypted: http is allowed for this machine only.
    /// </summary>
    public static ServiceAddresses Read(string path)
    {
        var text = File.ReadAllText(path);
        var addresses = FieldJsonSerializer.Untyped.Deserialize<ServiceAddresses>(text)
            ?? throw new UnreadableDataException($"{path} is empty. It should name the addresses of the services.");
        return ServiceAddressesValidator.FindMistake(JObject.Parse(text), addresses) is { } mistake
            ? throw new UnreadableDataException($"Mistake in {path}: {mistake}")
            : addresses;
    }

    public void Write(string path) =>
        File.WriteAllText(path, FieldJsonSerializer.Untyped.Serialize(this, indented: true), new UTF8Encoding(false));
}
