namespace Pawnhollow;

/// <summary>Shows a card that the child has just found, until it has seen enough of it.</summary>
public sealed class NewCardView : Group
{
    private readonly Cover cover;
    private readonly Group sheet = new("Sheet");
    private bool isAcknowledged;

    public NewCardView() : base("New card")
    {
        Add(cover = new Cover(Acknowledge));
        Add(sheet.Holding(CardView,
            new Button("gold-button", "check", clicked: Acknowledge, name: "seen").Sized(120, 126).At(Anchor.Middle, 0, -250)));
        cover.Thing.Active = sheet.Thing.Active = false;
    }

    public CardView CardView { get; } = new CardView("New").At(Anchor.Middle, 0, 40);

    /// <summary>Ends when the child has touched the button, or the world beside the card.</summary>
    public async Task Show(Card card)
    {
        isAcknowledged = false;
        CardView.Card = card;
        cover.Thing.Active = sheet.Thing.Active = true;
        try
        {
            cover.Opacity = 0;
            _ = cover.FadeTo(1);
            await Until(() => isAcknowledged);
        }
        finally
        {
            cover.Thing.Active = sheet.Thing.Active = false;
        }
    }

    private void Acknowledge() => isAcknowledged = true;
}
