using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>What is known of the build that runs, from a file that the build writes beside the program.</summary>
public sealed class BuildEnv
{
    private const string FileName = "BuildEnv.json";

    private readonly string path;
    private readonly Log log;
    private JObject values = [];

    public BuildEnv(Game game)
    {
        path = Path.Combine(game.Settings.AssetsFolder, FileName);
        log = game.Log;
        Refresh();
    }

    public string? BuildVersion => Find("BUILD_VERSION");

    /// <summary>The version with the number of the build.</summary>
    public string? FullVersionNumber => Find("BUILD_VERSION_AND_NUMBER");

    public string? BuildProductId => Find("BUILD_PRODUCT_ID");

    public string? BundleId => Find("BUILD_BUNDLE_ID");

    public string? CustomUriScheme => Find("BUILD_CUSTOM_URI_SCHEME");

    /// <summary>Whether this is a build for those who make the game, not for children.</summary>
    public bool IsDevelopment => BuildProductId?.Contains("dev", StringComparison.OrdinalIgnoreCase) ?? false;

    /// <summary>The text of a value, which may be null. Fails when the build has not written it.</summary>
    public string? GetPref(string key) => values.ContainsKey(key)
        ? Find(key)
        : throw new KeyNotFoundException($"{path} does not tell \"{key}\".");

    /// <summary>Reads the file anew.</summary>
    public void Refresh()
    {
        values = [];
        if (!File.Exists(path))
        {
            log.Warn($"{path} is missing, so nobody knows which version this is. Building the content writes it.");
            return;
        }
        try
        {
            using var reader = new JsonTextReader(File.OpenText(path)) { DateParseHandling = DateParseHandling.None };
            values = JObject.Load(reader);
        }
        catch (Exception exception) when (exception is JsonException or IOException)
        {
            log.Error(exception, $"{path} does not tell which version this is");
        }
    }

    private string? Find(string key) => values[key] switch
    {
        null or { Type: JTokenType.Null } => null,
        JValue value => Convert.ToString(value.Value, CultureInfo.InvariantCulture),
        var whole => whole.ToString(Formatting.None),
    };
}
