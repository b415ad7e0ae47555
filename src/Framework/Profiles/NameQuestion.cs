namespace Pawnhollow.Framework;

/// <summary>Asks for the name of a profile. The answer is null if the dialog was cancelled.</summary>
/// <param name="name">Current name of the profile.</param>
/// <param name="others">Names of the other profiles, which are taken.</param>
public sealed class NameQuestion(string name, IEnumerable<string> others) : Dialog<string?>("NewProfile.Name", [], null)
{
    private readonly NameField entry = new(name, others);

    protected override bool CanClose => true;

    protected override IEnumerable<Element> ExtraElements => [entry.Wide(460)];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("Pebblecap.Cancel", Close);
        var save = AddAnswer("save", () => CloseWith(entry.Value), "answer-gold");
        save.Locked = !entry.IsValid;
        entry.Changed += _ => save.Locked = !entry.IsValid;
        entry.WhenEntered(save);
    }

    protected override Task AnimateIn()
    {
        entry.Select();
        return base.AnimateIn();
    }
}
