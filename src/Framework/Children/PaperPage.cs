namespace Pawnhollow.Framework;

/// <summary>A page of a <see cref="PaperSheet"/> that is nothing but lines, one below the other and as wide as the paper.</summary>
/// <example><code>
/// AddTab("sounds", "sound", () => new PaperPage("Sounds",
///     PaperLine.Switch("music", "music", sounds.Music, isOn => sounds.Music = isOn),
///     new PaperLine("retry", "begin-anew", BeginAnew)));
/// </code></example>
public class PaperPage : Group
{
    public PaperPage(string name, params IEnumerable<PaperLine> lines) : base(name) => Show(lines);

    /// <summary>For a page that knows its lines only when it is there.</summary>
    protected PaperPage(string name) : base(name)
    {
    }

    protected void Show(params IEnumerable<PaperLine> lines) =>
        this.Holding(new Column(14, "Lines").Holding(lines.Select(line => line.FillWidth())).Fill(42, 36, 42, 40));
}
