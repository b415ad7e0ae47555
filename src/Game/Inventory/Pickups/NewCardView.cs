namespace Pawnhollow;

/// <summary>Shows a card that the player has just found, until it is closed.</summary>
public sealed class NewCardView : Sheet
{
    /// <summary>Places the check mark higher than the pay button of the shop behind this sheet, so that repeated taps on it buy nothing.</summary>
    public NewCardView() : base("New card") => Page.Holding(CardView,
        new Button("gold-button", "check", clicked: RequestClose, name: "seen") { IsPrimary = true }.Sized(120, 126).At(Anchor.Middle, 232, -76));

    public CardView CardView { get; } = new CardView("New").At(Anchor.Middle, 0, 40);

    /// <summary>No animation: the card has just flown to this place.</summary>
    protected override Task AnimateIn()
    {
        CardView.TriggerSound();
        return Task.CompletedTask;
    }

    protected override Task AnimateOut() => Task.CompletedTask;
}
