namespace Pawnhollow.School;

/// <summary>
/// Input field for a class code. Its letters are large, so that children can compare them one by one with those that the teacher shows.
/// </summary>
public sealed class CodeInputView : Group
{
    /// <summary>Number of characters of a class code.</summary>
    public const int CodeSize = 5;

    /// <summary>Receives the input. It is hidden behind the panel on which <see cref="tiles"/> shows the characters.</summary>
    private readonly TextField entry;

    private readonly CodeTiles tiles = new(CodeSize) { HasCursor = true };

    public CodeInputView() : base("Code")
    {
        entry = new TextField(changed: _ => Show(), name: "code") { CharacterLimit = CodeSize, Accepts = char.IsLetterOrDigit };
        this.Holding(
            entry.For(one => one.Sized(640, 130).At(Anchor.Left, 48, 4), portrait: one => one.Sized(620, 130).At(Anchor.Middle, 0, 4)),
            new Image("panel") { Touchable = false }.Fill(),
            tiles.For(one => one.At(Anchor.Left, 48, 4), portrait: one => one.At(Anchor.Middle, 0, 4)));
    }

    /// <summary>Raised after each change of the input.</summary>
    public event Action? Changed;

    /// <summary>The input in capital letters.</summary>
    public string Code => entry.Value.ToUpperInvariant();

    public bool IsWhole => Code.Length == CodeSize;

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
