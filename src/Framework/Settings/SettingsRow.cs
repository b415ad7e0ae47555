using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>A row on a settings page: an icon, a text, and an arrow or another element at the end.</summary>
/// <example><code>new SettingsRow("trash", "ProfileDeletion.Delete", Delete)</code></example>
public sealed class SettingsRow : Element
{
    private const string Line = "interface/children#line";

    private readonly Button button;
    private Element? end;

    /// <param name="picture">Name of the icon, or the path of another picture.</param>
    /// <param name="text">Key of the text; also the object name for tests.</param>
    /// <param name="clicked">Called on a click.</param>
    public SettingsRow(string picture, string text, Action clicked) : this(picture, new Label().Localized(text), text, clicked)
    {
    }

    /// <inheritdoc cref="SettingsRow(string, string, Action)"/>
    /// <param name="words">A label whose text has no key, such as the name of a language.</param>
    /// <param name="name">Object name, for code and tests.</param>
    public SettingsRow(string picture, Label words, string name, Action clicked) : base(name + " line")
    {
        button = new Button(Line, clicked: clicked, name: name);
        (words.UsesTextFont, words.FontSize, words.SmallestSize, words.Align, words.Touchable) =
            (true, 27, 17, TextAlign.Left, false);
        var icon = new Image(picture.Contains('/') ? picture : $"interface/icons#{picture}-ink") { KeepsShape = true, Touchable = false };
        this.High(70).Holding(button.Fill(), icon.Sized(54, 44).At(Anchor.Left, 16, 2), words.Fill(78, 6, 66, 8));
        EndingWith(new Image("interface/icons#right-ink").Sized(36, 36));
    }

    /// <summary>Creates a row with an on/off switch at its end. A click anywhere on the row toggles it.</summary>
    /// <param name="picture">Name of the icon, or the path of another picture.</param>
    /// <param name="text">Key of the text; also the object name for tests.</param>
    /// <param name="isOn">The current value.</param>
    /// <param name="changed">Called with the new value.</param>
    /// <example><code>SettingsRow.Switch("music", "music", sounds.Music, isOn => sounds.Music = isOn)</code></example>
    public static SettingsRow Switch(string picture, string text, bool isOn, Action<bool> changed)
    {
        var toggle = new Toggle("switch", isOn, name: text + " switch");
        return new SettingsRow(picture, text, () => changed(toggle.Value = !toggle.Value)).EndingWith(toggle);
    }

    /// <summary>
    /// Turns the row into an option of a list in which one is chosen. The chosen one is golden with a check mark; the others have no arrow.
    /// </summary>
    public SettingsRow Chosen(bool isChosen)
    {
        button.Picture = isChosen ? "interface/children#chosen-line" : Line;
        return EndingWith(isChosen ? new Image("interface/icons#check-ink").Sized(46, 46) : null);
    }

    /// <summary>Replaces the arrow at the end of the row, for example with a switch. Null removes it.</summary>
    public SettingsRow EndingWith(Element? other)
    {
        end?.GameObject.Destroy();
        end = other;
        if (other is null) return this;
        other.Touchable = false;
        return this.Holding(other.At(Anchor.Right, 18, 2));
    }
}
