namespace Pawnhollow;

/// <summary>Shows a card that the child has just found, until it has seen enough of it.</summary>
public sealed class NewCardView : Sheet
{
    public NewCardView() : base("New card") => Page.Holding(CardView,
        new Button("gold-button", "check", clicked: RequestClose, name: "seen").Sized(120, 126).At(Anchor.Middle, 232, -196));

    public CardView CardView { get; } = new CardView("New").At(Anchor.Middle, 0, 40);

    /// <summary>It is there from the start: the card itself has just flown to its place.</summary>
    protected override Task AnimateIn()
    {
        CardView.TriggerSound();
        return Task.CompletedTask;
    }

    protected override Task AnimateOut() => Task.CompletedTask;
}
