namespace Pawnhollow.Shelf;

/// <summary>
/// Joins each <see cref="SpokenText"/> below an element into the label on its own object, so that the screen reader reads them as one.
/// Updates the label when their number changes, not when a text does.
/// </summary>
/// <example><code>
/// var help = new Column { new Label().Localized("Help.Walk").With(new SpokenText()), ... };
/// new Label().With(new SpokenTextJoiner(help))
/// </code></example>
public sealed class SpokenTextJoiner(Element parent) : ScreenReaderComponent
{
    [Self] private readonly Label label = null!;

    private int count;

    protected override void LateUpdate()
    {
        var texts = parent.GameObject.AllBelow<SpokenText>().Select(text => text.Text).ToArray();
        if (texts.Length == count) return;
        count = texts.Length;
        label.Text = string.Join(' ', texts);
    }
}
