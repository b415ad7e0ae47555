namespace Pawnhollow.Framework;

/// <summary>Asks what a child is called. The answer is null when no usable name was given.</summary>
/// <param name="message">The key of the question.</param>
/// <param name="name">What the child is called now.</param>
/// <param name="others">The names of the other children, which are taken.</param>
public sealed class NameQuestion(string message, string name, IEnumerable<string> others) : Dialog<string?>(message, [], null)
{
    private readonly NameField entry = new(name, others);

    protected override bool CanClose => true;

    protected override IEnumerable<Element> Middle => [entry.Wide(460)];

    protected override void OnCreated()
    {
        base.OnCreated();
        AddAnswer("Pebblecap.Cancel", Close);
        var save = AddAnswer("save", () => CloseWith(entry.Value), "answer-gold");
        save.Locked = !entry.IsGood;
        entry.Changed += _ => save.Locked = !entry.IsGood;
        entry.WhenEntered(save);
    }

    protected override Task AnimateIn()
    {
        entry.Select();
        return base.AnimateIn();
    }
}
