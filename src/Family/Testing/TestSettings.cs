namespace Pawnhollow.Family;

/// <summary>Settings of a tester for the next start. Ignored without <c>--tester</c>.</summary>
public sealed class TestSettings(Preferences preferences, LaunchLink link)
{
    private const string World = "test.world";
    private const string Configuration = "test.configuration";
    private const string Alone = "test.alone";
    private const string Analytics = "test.analytics";

    /// <summary>Server environment; empty for that of the settings file.</summary>
    public string BackendEnvironment { get => Read(World); set => preferences.Set(World, value); }

    public SplitToolEnv SplitToolEnvironment
    {
        get => Enum.TryParse(Read(Configuration), out SplitToolEnv found) ? found : SplitToolEnv.Production;
        set => preferences.Set(Configuration, $"{value}");
    }

    /// <summary>Whether progress is saved only on this computer. Everything else works as usual.</summary>
    public bool IsLocal { get => Read(Alone).Length > 0; set => preferences.Set(Alone, value ? "yes" : ""); }

    /// <summary>Whether analytics events are sent as test data, to keep them apart from those of real families.</summary>
    public bool UseTestAnalytics { get => Read(Analytics).Length > 0; set => preferences.Set(Analytics, value ? "yes" : ""); }

    private string Read(string key) => link.IsTester ? preferences.Get(key) : "";
}
