/*
 * Shows a name field and an age field, prefilled with the current values, and turns them into a
 * ProfileInput without touching the profile itself. Each edit runs a check that locks the save
 * button while either field is invalid. Saving closes the dialog with the input, and the caller
 * compares it with the values from the opening to apply only what was edited.
 */
using System.Globalization;
using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Lets a parent change the name and age of a child. Returns null if the parent cancels.</summary>
public sealed class ProfileDetailsDialog : Dialog<ProfileInput?>
{
    private readonly IProfile child;
    private readonly int years;
    private readonly NameField name;
    private readonly TextField age;

    [Inject] private readonly LaunchSettings settings = null!;

    /// <param name="years">The age today; 0 if it is unknown.</param>
    /// <param name="others">Names that are taken.</param>
    public ProfileDetailsDialog(IProfile child, int years, IEnumerable<string> others) : base("", [], null)
    {
        (this.child, this.years) = (child, years);
        Face = child.Family.EmoteId;
        Title = "ProfileSettings.NameAndAge";
        name = new NameField(child.Nickname, others);
        // An unknown age of 0 appears as an empty field, and leaving it empty returns 0 again.
        age = new TextField(years > 0 ? years.ToString(CultureInfo.InvariantCulture) : "", name: "age")
        {
            CharacterLimit = 3,
            PrefersDigits = true,
            FontSize = 32,
            IsCentred = true,
        };
        age.SelectWhenTapped();
    }

    protected override float FrameWidth => 700;

    protected override bool CanClose => true;

    protected override IEnumerable<Element> ExtraElements =>
    [
        new Row(22, "Details")
        {
            name.Wide(424),
            new Column(0, "Years") { age.Sized(116, 72), new Label(fontSize: 24) { UsesTextFont = true }.Localized("age").Sized(116, 40) },
        },
    ];

    /// <summary>The entered age; null if it is invalid. An empty field keeps the previous age.</summary>
    private int? Age => age.Value.Length == 0 ? years
        : int.TryParse(age.Value, CultureInfo.InvariantCulture, out var entered) && settings.IsValidAge(entered) ? entered : null;

    protected override Task AnimateIn()
    {
        name.Select();
        return base.AnimateIn();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("cancel", Close);
        // The avatar is read on saving, not on opening, so a change made in between is kept.
        var save = AddAnswer("save", () => CloseWith(new ProfileInput(name.Value, Age ?? years, child.Family.EmoteId)), "answer-gold");
        name.Changed += _ => Check();
        age.Changed += _ => Check();
        name.WhenEntered(save);
        age.WhenEntered(save);

        void Check()
        {
            // With a previous age of 7, a cleared field yields 7 and stays valid, while "x" yields
            // null, marks the field and locks saving.
            age.IsInvalid = Age is null;
            save.Locked = !name.IsValid || Age is null;
        }
    }
}
