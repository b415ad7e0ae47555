namespace Pawnhollow.School;

/// <summary>
/// Input field for a class code. Its letters are large, so that children can compare them one by one with those that the teacher shows.
/// </summary>
public sealed class CodeInputView : Group
{
    private readonly int codeSize;
    private readonly bool isCaseSensitive;

    /// <summary>Receives the input. It is hidden behind the panel on which <see cref="tiles"/> shows the characters.</summary>
    private readonly TextField entry;

    private readonly CodeTiles tiles;

    /// <param name="codeSize">Number of characters of a code.</param>
    /// <param name="isCaseSensitive">Whether small letters stay small. Otherwise they become capital letters.</param>
    public CodeInputView(int codeSize = 5, bool isCaseSensitive = false) : base("Code")
    {
        (this.codeSize, this.isCaseSensitive) = (codeSize, isCaseSensitive);
        tiles = new CodeTiles(codeSize) { HasCursor = true };
        entry = new TextField(changed: _ => Show(), name: "code")
        {
            CharacterLimit = codeSize,
            Accepts = char.IsLetterOrDigit,
            PrefersDigits = true,
            KeepsCaretAtEnd = true,
        };
        // Keep the keyboard focus after Enter, Tab or a tap on the scenery, because the golden ring still marks the next tile. When the code is
        // complete, Tab leads to the buttons.
        entry.Ended += _ =>
        {
            if (Game.Input.Focus.Control is null || !IsWhole && Game.Input.IsHeld(Key.Tab)) entry.RestoreFocus();
        };
        this.Holding(
            entry.For(one => one.Sized(640, 130).At(Anchor.Left, 48, 4), portrait: one => one.Sized(620, 130).At(Anchor.Middle, 0, 4)),
            new Image("panel") { Touchable = false }.Fill(),
            tiles.For(one => one.At(Anchor.Left, 48, 4), portrait: one => one.At(Anchor.Middle, 0, 4)));
    }

    /// <summary>Raised after each change of the input.</summary>
    public event Action? Changed;

    public string Code => isCaseSensitive ? entry.Value : entry.Value.ToUpperInvariant();

    public bool IsWhole => Code.Length == codeSize;

    public void WhenEntered(Action entered) => entry.WhenEntered(entered);

    /// <summary>Clears the input and gives it the keyboard focus.</summary>
    public void Reinitialize()
    {
        entry.Value = "";
        tiles.IsWrong = false;
        entry.Locked = false;
        entry.Select();
    }

    /// <summary>Locks the input while the code is checked.</summary>
    public void Wait() => entry.Locked = true;

    public async Task Refuse()
    {
        tiles.IsWrong = true;
        await tiles.Shake(8, 0.3);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        entry.Select();
    }

    private void Show()
    {
        tiles.Text = Code;
        Changed.Raise();
    }
}
