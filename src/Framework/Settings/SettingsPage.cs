namespace Pawnhollow.Framework;

/// <summary>A page of a <see cref="SettingsSheet"/> that consists only of rows, each as wide as the page.</summary>
/// <example><code>
/// AddTab("sound", "sounds", () => new SettingsPage("Sounds",
///     SettingsRow.Switch("music", "music", sounds.Music, isOn => sounds.Music = isOn),
///     new SettingsRow("retry", "reset-progress", ResetProgress)));
/// </code></example>
public class SettingsPage : Group
{
    public SettingsPage(string name, params IEnumerable<SettingsRow> lines) : base(name) => Show(lines);

    /// <summary>For subclasses that know their rows only after their creation and then call <see cref="Show"/>.</summary>
    protected SettingsPage(string name) : base(name)
    {
    }

    protected void Show(params IEnumerable<SettingsRow> lines) =>
        this.Holding(new Column(14, "Lines").Holding(lines.Select(row => row.FillWidth())).Fill(42, 36, 42, 40));
}
