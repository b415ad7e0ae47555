namespace Pawnhollow;

/// <summary>A card grows until it can be read, and goes into the bag when the child has seen it.</summary>
public sealed class BoardPieceItemCardAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly Screens screens = null!;

    private bool isTaken;

    public required NewCardView NewCardView { get; init; }

    public override async Task PickUp(ItemFlight itemFlight)
    {
        await Appear(itemFlight);
        // Cards that come at once are looked at one after the other.
        while (isTaken) await Until(() => !isTaken);
        isTaken = true;
        try
        {
            await Present(itemFlight);
        }
        finally
        {
            isTaken = false;
        }
        Play(AudioGo);
        await PutIntoBag(itemFlight);
    }

    private async Task Present(ItemFlight itemFlight)
    {
        await itemFlight.FlyTo(NewCardView.CardView, 0.35, Ease.BackOut);
        itemFlight.Figure.Opacity = 0;
        NewCardView.CardView.Card = (Card)itemFlight.Item;
        await screens.Show(NewCardView);
        itemFlight.Figure.Opacity = 1;
    }
}
