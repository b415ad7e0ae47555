using Pawnhollow.Localisation;

namespace Pawnhollow.Framework;

/// <summary>
/// A text field for the name of a profile. It turns red while the name is invalid, and the text below it gives the reason.
/// </summary>
/// <example><code>
/// var name = new NameField("Mia", others: ["Liv"]).Wide(400);
/// name.Changed += _ => save.Locked = !name.IsValid;
/// </code></example>
public sealed class NameField : Element
{
    private const float FieldHeight = 72;
    private const float ExplanationHeight = 34;

    private readonly TextField entry;
    private readonly Label explanation = new(fontSize: 24) { UsesTextFont = true, SmallestSize = 22 };
    private readonly string currentName;
    private readonly IEnumerable<string> others;

    /// <param name="name">Current name of the profile.</param>
    /// <param name="others">Names of the other profiles, which are taken. Read again at each change of the text.</param>
    public NameField(string name, IEnumerable<string> others) : base("Name field")
    {
        (currentName, this.others) = (name, others);
        entry = new TextField(name, changed: _ => Check(), name: "name") { CharacterLimit = NameValidator.MaxLength, FontSize = 32 };
        this.Holding(entry.High(FieldHeight).At(Anchor.Top).FillWidth(), explanation.High(ExplanationHeight).At(Anchor.Bottom).FillWidth());
    }

    /// <summary>Raised on every change of the text.</summary>
    public event Action<string> Changed { add => entry.Changed += value; remove => entry.Changed -= value; }

    /// <summary>The name without leading and trailing spaces.</summary>
    public string Value => entry.Value.Trim();

    public bool IsValid => Problem is null;

    /// <summary>
    /// Key of the text that explains what is wrong; null if the name is valid. The current name of the profile is always valid.
    /// </summary>
    private string? Problem => Value.Length > 0 && entry.Value == currentName ? null : NameValidator.ProblemOf(Value, others);

    /// <summary>Gives the field the keyboard focus.</summary>
    public void Select() => entry.Select();

    /// <inheritdoc cref="TextFieldExtensions.WhenEntered(TextField, Control)"/>
    public void WhenEntered(Control control) => entry.WhenEntered(control);

    protected override void OnCreated()
    {
        base.OnCreated();
        Check();
    }

    protected override System.Numerics.Vector2 Measure(float? width) => new(width ?? 400, FieldHeight + ExplanationHeight + 6);

    /// <summary>
    /// Updates the colour and the text below. An empty field is not marked as wrong, because the user may not have typed yet.
    /// </summary>
    private void Check()
    {
        var problem = Problem;
        entry.IsInvalid = problem is not null && entry.Value.Length > 0;
        explanation.Colour = entry.IsInvalid ? InterfaceColours.Coral : InterfaceColours.Ink;
        explanation.Localized(entry.IsInvalid ? problem! : "NewProfile.NameRule", Value);
    }
}
