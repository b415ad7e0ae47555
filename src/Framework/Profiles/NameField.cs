using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>A field for the name of a child. It turns red while the name can't be used, and the words below it say why.</summary>
/// <example><code>
/// var name = new NameField("Mia", others: ["Liv"]).Wide(400);
/// name.Changed += _ => save.Locked = !name.IsGood;
/// </code></example>
public sealed class NameField : Element
{
    private const float FieldHigh = 72;
    private const float WordsHigh = 34;

    private readonly TextField entry;
    private readonly Label words = new(fontSize: 24) { FontName = "HollowRound-Medium", SmallestSize = 22 };
    private readonly string before;
    private readonly IReadOnlyList<string> others;

    /// <param name="name">What the child is called now.</param>
    /// <param name="others">The names of the other children, which are taken.</param>
    public NameField(string name, IEnumerable<string> others) : base("Name field")
    {
        (before, this.others) = (name, [.. others]);
        entry = new TextField(name, changed: _ => Check(), name: "name") { CharacterLimit = NameValidator.Longest, FontSize = 32 };
        this.Holding(entry.High(FieldHigh).At(Anchor.Top).FillWidth(), words.High(WordsHigh).At(Anchor.Bottom).FillWidth());
    }

    /// <summary>After every letter.</summary>
    public event Action<string> Changed { add => entry.Changed += value; remove => entry.Changed -= value; }

    /// <summary>Without blanks at its ends.</summary>
    public string Value => entry.Value.Trim();

    public bool IsGood => Problem is null;

    /// <summary>
    /// The key of the text that says what is wrong; null when the name can be used. The one that the child has already it may always keep.
    /// </summary>
    private string? Problem => Value.Length > 0 && entry.Value == before ? null : NameValidator.ProblemOf(Value, others);

    /// <summary>Gives it the keyboard.</summary>
    public void Select() => entry.Select();

    /// <inheritdoc cref="TextFieldExtensions.WhenEntered(TextField, Control)"/>
    public void WhenEntered(Control control) => entry.WhenEntered(control);

    protected override void OnCreated()
    {
        base.OnCreated();
        Check();
    }

    protected override System.Numerics.Vector2 Measure(float? width) => new(width ?? 400, FieldHigh + WordsHigh + 6);

    /// <summary>A parent who has not begun to write has done nothing wrong.</summary>
    private void Check()
    {
        var problem = Problem;
        entry.IsWrong = problem is not null && entry.Value.Length > 0;
        words.Colour = entry.IsWrong ? InterfaceColours.Coral : InterfaceColours.Ink;
        words.Localized(entry.IsWrong ? problem! : "new-child-name-rule", Value);
    }
}
