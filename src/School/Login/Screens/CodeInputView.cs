using System.Numerics;

namespace Pawnhollow.School;

/// <summary>Takes a code that a child or a teacher types, large enough to be read from the teacher's slate letter by letter.</summary>
public sealed class CodeInputView : Group
{
    /// <summary>So many letters a class code has.</summary>
    public const int CodeSize = 5;

    /// <summary>Takes the letters, and is covered by the board on which they appear.</summary>
    private readonly TextField entry;

    private readonly CodePlaces places = new(CodeSize) { HasCursor = true };

    public CodeInputView() : base("Code")
    {
        entry = new TextField(changed: _ => Show(), name: "code") { CharacterLimit = CodeSize, Accepts = char.IsLetterOrDigit };
        this.Holding(
            entry.For(one => one.Sized(640, 130).At(Anchor.Left, 48, 4), portrait: one => one.Sized(620, 130).At(Anchor.Middle, 0, 4)),
            new Image("panel") { Touchable = false }.Fill(),
            places.For(one => one.At(Anchor.Left, 48, 4), portrait: one => one.At(Anchor.Middle, 0, 4)));
    }

    /// <summary>After every letter.</summary>
    public event Action? Changed;

    /// <summary>In capitals, whatever was typed.</summary>
    public string Code => entry.Value.ToUpperInvariant();

    public bool IsWhole => Code.Length == CodeSize;

    public void WhenEntered(Action entered) => entry.WhenEntered(entered);

    /// <summary>Begins anew, with the keyboard.</summary>
    public void Reinitialize()
    {
        entry.Value = "";
        places.IsWrong = false;
        entry.Locked = false;
        entry.Select();
    }

    /// <summary>Locks the places while a code is looked up.</summary>
    public void Wait() => entry.Locked = true;

    public async Task Refuse()
    {
        places.IsWrong = true;
        await places.Shake(8, 0.3);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        entry.Select();
    }

    private void Show()
    {
        places.Text = Code;
        Changed.Raise();
    }
}
