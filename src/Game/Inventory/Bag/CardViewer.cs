namespace Pawnhollow;

/// <summary>Shows the selected card at full size.</summary>
public sealed class CardViewer : InventoryItemTypeViewer
{
    private readonly CardView cardView = new CardView().At(Anchor.Middle);

    public CardViewer(ItemType itemType) : base(itemType)
    {
        Add(cardView);
        cardView.GameObject.Rotation = 1.5f;
        cardView.GameObject.Active = false;
    }

    /// <summary>The element that is shown while no card is selected.</summary>
    public Element? Empty
    {
        get;
        init
        {
            field = value;
            if (value is not null) Add(value);
        }
    }

    protected override void Show(Item? item)
    {
        cardView.Card = item as Card;
        cardView.GameObject.Active = item is not null;
        if (Empty is not null) Empty.GameObject.Active = item is null;
        if (item is null) return;
        Bump(cardView);
        cardView.TriggerSound();
    }
}
