/*
 * Builds a debug page of controls around the remote configuration, with one label below them for
 * results. A lookup asks the configuration service for a key and writes the answer to that label;
 * an override hands a key and a value to the same service. The label changes only on a lookup, so
 * after an override, a switch or a refresh it shows the old answer until the next one.
 */
namespace Pawnhollow.Family;

/// <summary>Debug page for the remote configuration: shows values, overrides them on this device, and switches the environment.</summary>
public sealed class SplitToolMenu : DebuggerMenu
{
    private readonly TextField key = Field("Key", "key");
    private readonly TextField customKey = Field("Key", "custom key");
    private readonly TextField customValue = Field("Value", "custom value");
    private readonly Label value = MakeLabel("", 19);

    [Inject] private readonly SplitToolService remote = null!;
    [Inject] private readonly ABTestManager experiments = null!;
    [Inject] private readonly RemoteContent content = null!;
    [Inject] private readonly RemoteFileService files = null!;
    [Inject] private readonly BackendSettings backend = null!;
    [Inject] private readonly AppInfo app = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        key.WhenEntered(GetValue);
        customValue.WhenEntered(SetCustomField);
        Add(MakeScrollable(new Column(12, "Remote")
        {
            MakeLabel($"{Tracking.AppName} {app.Version}").High(34).FillWidth(),
            new Row(12, "Look") { key, MakeButton("Get value", GetValue, "get value") },
            new Row(12, "Environment")
            {
                new DropDown(Enum.GetNames<SplitToolEnv>(), (int)backend.SplitToolEnv, Choose, "environment").Sized(300, 60),
                MakeButton("Refresh", () => _ = Run(() => experiments.FetchExperiments(forceRefresh: true)), "refresh"),
                MakeButton("Download files again", () => _ = Run(() => content.Load(skipCache: true)), "fetch files"),
                MakeButton("Clear file cache", files.ClearCacheDirectory, "forget files"),
            },
            new Row(12, "Change") { customKey, customValue, MakeButton("Override", SetCustomField, "set value") },
            value.High(200).FillWidth(),
        }.Aligned(Anchor.TopLeft)));
    }

    private static TextField Field(string hint, string name) => new TextField(hint: hint, name: name) { FontSize = 22 }.Sized(300, 60);

    /// <summary>
    /// An empty key leaves the last answer standing. Null from the service becomes the message, but
    /// an empty value just empties the label.
    /// </summary>
    private void GetValue()
    {
        if (key.Value.Length > 0) value.Text = remote.GetSplitToolString(key.Value) ?? "No value found";
    }

    /// <summary>
    /// Gets a position in the list of names, which matches the enum value only while the values run
    /// from 0 without gaps. The environment must be set before the fetch starts.
    /// </summary>
    private void Choose(int environment)
    {
        backend.SplitToolEnv = (SplitToolEnv)environment;
        _ = Run(remote.FetchData);
    }

    /// <summary>Overrides a value until the game ends.</summary>
    private void SetCustomField()
    {
        // Enter in the value field also leads here, perhaps before a key is typed; both fields
        // then keep their text.
        if (customKey.Value.Length == 0 || customValue.Value.Length == 0)
        {
            Game.Log.Warn("Both Key and Value must be filled");
            return;
        }
        remote.SetCustomValue(customKey.Value, customValue.Value);
        customKey.SetQuietly("");
        customValue.SetQuietly("");
    }
}
