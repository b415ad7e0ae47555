namespace Pawnhollow;

/// <summary>Shows a card as large as a book.</summary>
public sealed class CardViewer : InventoryItemTypeViewer
{
    private readonly CardView cardView = new CardView().At(Anchor.Middle);

    public CardViewer(ItemType itemType) : base(itemType)
    {
        Add(cardView);
        cardView.Thing.Rotation = 1.5f;
        cardView.Thing.Active = false;
    }

    protected override void Show(Item? item)
    {
        cardView.Card = item as Card;
        cardView.Thing.Active = item is not null;
        if (item is null) return;
        Bump(cardView);
        cardView.TriggerSound();
    }
}
