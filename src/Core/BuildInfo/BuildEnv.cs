using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Core;

/// <summary>Version and ids of the running build, from a file that the build writes into the assets folder.</summary>
public sealed class BuildEnv
{
    private const string FileName = "BuildEnv.json";

    private readonly string path;
    private readonly Log log;
    private readonly TimeProvider calendar;
    private JObject values = [];

    public BuildEnv(Game game)
    {
        path = Path.Combine(game.Settings.AssetsFolder, FileName);
        log = game.Log;
        calendar = game.Calendar;
        Refresh();
    }

    public string? BuildVersion => Find("BUILD_VERSION");

    /// <summary>The version including the build number.</summary>
    public string? FullVersionNumber => Find("BUILD_VERSION_AND_NUMBER");

    public string? BuildProductId => Find("BUILD_PRODUCT_ID");

    public string? BundleId => Find("BUILD_BUNDLE_ID");

    public string? CustomUriScheme => Find("BUILD_CUSTOM_URI_SCHEME");

    /// <summary>
    /// Today's date, for ages and birthdays. If the clock shows a year before that of this build, as on an old computer that has lost the time,
    /// the same day in the year of the build.
    /// </summary>
    public DateTime Today => int.TryParse(Find("BUILD_YEAR"), CultureInfo.InvariantCulture, out var year)
        ? calendar.Today.AddYears(Math.Max(0, year - calendar.Today.Year)) : calendar.Today;

    /// <summary>Whether this is a build for developers and testers, not for children.</summary>
    public bool IsDevelopment => BuildProductId?.Contains("dev", StringComparison.OrdinalIgnoreCase) ?? false;

    /// <summary>Returns a value, which may be null. Throws if the file does not contain the key.</summary>
    public string? GetPref(string key) => values.ContainsKey(key)
        ? Find(key)
        : throw new KeyNotFoundException($"{path} does not contain \"{key}\".");

    /// <summary>Reads the file again.</summary>
    public void Refresh()
    {
        values = [];
        if (!File.Exists(path))
        {
            log.Warn($"{path} is missing, so the version is unknown. Building the content creates it.");
            return;
        }
        try
        {
            using var reader = new JsonTextReader(File.OpenText(path)) { DateParseHandling = DateParseHandling.None };
            values = JObject.Load(reader);
        }
        catch (Exception exception) when (exception is JsonException or IOException)
        {
            log.Error(exception, $"{path} can't be read, so the version is unknown");
        }
    }

    private string? Find(string key) => values[key] switch
    {
        null or { Type: JTokenType.Null } => null,
        JValue value => Convert.ToString(value.Value, CultureInfo.InvariantCulture),
        var whole => whole.ToString(Formatting.None),
    };
}
