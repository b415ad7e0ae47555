namespace Pawnhollow.Framework;

/// <summary>A page of a <see cref="SettingsSheet"/> that is nothing but lines, one below the other and as wide as the paper.</summary>
/// <example><code>
/// AddTab("sounds", "sound", () => new SettingsPage("Sounds",
///     SettingsRow.Switch("music", "music", sounds.Music, isOn => sounds.Music = isOn),
///     new SettingsRow("retry", "begin-anew", BeginAnew)));
/// </code></example>
public class SettingsPage : Group
{
    public SettingsPage(string name, params IEnumerable<SettingsRow> lines) : base(name) => Show(lines);

    /// <summary>For a page that knows its lines only when it is there.</summary>
    protected SettingsPage(string name) : base(name)
    {
    }

    protected void Show(params IEnumerable<SettingsRow> lines) =>
        this.Holding(new Column(14, "Lines").Holding(lines.Select(row => row.FillWidth())).Fill(42, 36, 42, 40));
}
