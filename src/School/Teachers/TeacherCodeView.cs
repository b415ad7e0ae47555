/*
 * Collects digits from a keypad and closes with true once TeacherMode accepts the number typed so
 * far. The tiles hold the only copy of the input, so OnKeyTouched reads the code from them and
 * Clear resets it there. A full but wrong entry locks the pad until Clear runs. Accepting a code
 * can change the current one in TeacherMode, but does not set its Active flag.
 */
using System.Globalization;
using Pawnhollow.Localisation;

namespace Pawnhollow.School;

/// <summary>
/// Asks for the teacher's code on a keypad. Returns true as soon as the code is correct, and false if the user closes the sheet. After five
/// wrong digits the keypad is locked until they are deleted.
/// </summary>
public sealed class TeacherCodeView : Sheet<bool>
{
    private const int CharacterLimit = 5;

    private readonly CodeTiles tiles = new(CharacterLimit) { IsHidden = true };
    private readonly Label title = new(fontSize: 28) { Colour = InterfaceColours.Cream };
    private readonly DigitPad pad;

    [Inject] private readonly TeacherMode teacherMode = null!;

    public TeacherCodeView() : base("Teacher's code", false)
    {
        pad = new DigitPad(OnKeyTouched, keyWidth: 108, gap: 12);
        GameObject.Add(new KeyHandler(Key.Backspace, Clear));
        Page.Holding(new Image("panel") { Solid = true }.Sized(440, 650).At(Anchor.Middle, 0, -4).Holding(
            new Row(12, "Title") { new Image("interface/icons#lock").Sized(40, 40), title }.At(Anchor.Top, 0, 32),
            new Label(fontSize: 24) { Colour = InterfaceColours.Cream }.Localized("TeacherCode.Where").Sized(368, 62).At(Anchor.Top, 0, 82),
            new Group("Typed").Sized(348, 76).At(Anchor.Top, 0, 152).Holding(tiles.Scaled(64f / 114).At(Anchor.Middle)),
            pad.At(Anchor.TopLeft, 46, 248),
            new Toggle(icon: "eye", changed: isOn => tiles.IsHidden = !isOn, name: "show the code").At(Anchor.TopLeft, 64, 518),
            new Button("answer-word", "back", "", Clear, "delete").Sized(108, 78).At(Anchor.TopLeft, 286, 518),
            CreateCloseButton().At(Anchor.TopRight, -28, -22)));
    }

    protected override bool IsGate => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The number counts from 1, so only the second and later codes show it in the title.
        if (teacherMode.CodeNumber > 1) title.Localized("Pebblecap.TeacherCode.TitleOfNext", teacherMode.CodeNumber);
        else title.Localized("Pebblecap.TeacherCode.Title");
    }

    /// <summary>
    /// Deletes the whole entry, not just the last digit. The lock must go with the text, or the pad
    /// would stay locked over empty tiles.
    /// </summary>
    private void Clear()
    {
        tiles.IsWrong = false;
        tiles.Text = "";
        pad.Locked = false;
    }

    private void OnKeyTouched(int digit)
    {
        // Keeps the text at five digits, so the parsed number is at most 99999 and fits an int.
        if (tiles.Text.Length >= CharacterLimit) return;
        tiles.Text += digit.ToString(CultureInfo.InvariantCulture);
        // Checked after each digit, so codes may be shorter than the limit: 482 is accepted at its
        // third digit.
        if (teacherMode.CheckCode(int.Parse(tiles.Text, CultureInfo.InvariantCulture)))
        {
            Game.Sounds.Play("effects/open");
            CloseWith(true);
        }
        else if (tiles.Text.Length == CharacterLimit)
        {
            tiles.IsWrong = true;
            pad.Locked = true;
            _ = tiles.Shake(8, 0.3);
        }
    }
}
