using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>A line of a list on paper: a sign, words, and at its end an arrow where it leads on.</summary>
/// <example><code>new SettingsRow("trash", "delete-child", Delete)</code></example>
public sealed class SettingsRow : Element
{
    private const string Line = "interface/children#line";

    private readonly Button button;
    private Element? end;

    /// <param name="picture">The sign at its beginning: one of the icons, or a picture with its path.</param>
    /// <param name="text">The key of its words, which are also its name for tests.</param>
    /// <param name="clicked">What a touch does.</param>
    public SettingsRow(string picture, string text, Action clicked) : this(picture, new Label().Localized(text), text, clicked)
    {
    }

    /// <inheritdoc cref="SettingsRow(string, string, Action)"/>
    /// <param name="words">Words that are no text of the game, such as the name of a language.</param>
    /// <param name="name">By which code and tests find it.</param>
    public SettingsRow(string picture, Label words, string name, Action clicked) : base(name + " line")
    {
        button = new Button(Line, clicked: clicked, name: name);
        (words.FontName, words.FontSize, words.SmallestSize, words.Align, words.Touchable) =
            ("HollowRound-Medium", 27, 17, TextAlign.Left, false);
        var sign = new Image(picture.Contains('/') ? picture : $"interface/icons#{picture}-ink") { KeepsShape = true, Touchable = false };
        this.High(70).Holding(button.Fill(), sign.Sized(54, 44).At(Anchor.Left, 16, 2), words.Fill(78, 6, 66, 8));
        EndingWith(new Image("interface/icons#right-ink").Sized(36, 36));
    }

    /// <summary>A setting that is on or off, with a switch at its end. A touch anywhere on the line turns it.</summary>
    /// <param name="picture">The sign at its beginning.</param>
    /// <param name="text">The key of its words, which are also its name for tests.</param>
    /// <param name="isOn">What holds now.</param>
    /// <param name="changed">Gets what the grown-up has chosen.</param>
    /// <example><code>SettingsRow.Switch("music", "music", sounds.Music, isOn => sounds.Music = isOn)</code></example>
    public static SettingsRow Switch(string picture, string text, bool isOn, Action<bool> changed)
    {
        var toggle = new Toggle("switch", isOn, name: text + " switch");
        return new SettingsRow(picture, text, () => changed(toggle.Value = !toggle.Value)).EndingWith(toggle);
    }

    /// <summary>One of several of which one holds. That one is golden and has a tick.</summary>
    public SettingsRow Chosen(bool isChosen)
    {
        button.Look = isChosen ? "interface/children#chosen-line" : Line;
        return EndingWith(isChosen ? new Image("interface/icons#check-ink").Sized(46, 46) : null);
    }

    /// <summary>Stands at its end in place of the arrow, such as a switch that shows what holds.</summary>
    public SettingsRow EndingWith(Element? other)
    {
        end?.GameObject.Destroy();
        end = other;
        if (other is null) return this;
        other.Touchable = false;
        return this.Holding(other.At(Anchor.Right, 18, 2));
    }
}
