namespace Pawnhollow.Family;

/// <summary>How a tester wants the game to be from its next start on. Without <c>--tester</c> nothing of it counts.</summary>
public sealed class TestSettings(Preferences preferences, LaunchLink link)
{
    private const string World = "test.world";
    private const string Configuration = "test.configuration";
    private const string Alone = "test.alone";
    private const string Analytics = "test.analytics";

    /// <summary>The world in which it plays; empty for that of the settings file.</summary>
    public string BackendEnvironment { get => Read(World); set => preferences.Set(World, value); }

    public SplitToolEnv SplitToolEnvironment
    {
        get => Enum.TryParse(Read(Configuration), out SplitToolEnv found) ? found : SplitToolEnv.Production;
        set => preferences.Set(Configuration, $"{value}");
    }

    /// <summary>Whether what children find stays on this computer, while all else goes on as ever.</summary>
    public bool IsLocal { get => Read(Alone).Length > 0; set => preferences.Set(Alone, value ? "yes" : ""); }

    /// <summary>Whether all that is counted comes to those who test, and not among what families do.</summary>
    public bool UseTestAnalytics { get => Read(Analytics).Length > 0; set => preferences.Set(Analytics, value ? "yes" : ""); }

    private string Read(string key) => link.IsTester ? preferences.Get(key) : "";
}
