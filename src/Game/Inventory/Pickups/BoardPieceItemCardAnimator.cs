namespace Pawnhollow;

/// <summary>Shows a new card at full size until the player closes it, then animates it into the bag.</summary>
public sealed class BoardPieceItemCardAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly Screens screens = null!;

    private bool isPresenting;

    public required NewCardView NewCardView { get; init; }

    public override async Task PickUp(ItemFlight itemFlight)
    {
        await Appear(itemFlight);
        // If several cards arrive together, show them one after the other.
        while (isPresenting) await Until(() => !isPresenting);
        isPresenting = true;
        try
        {
            await Present(itemFlight);
        }
        finally
        {
            isPresenting = false;
        }
        Play(AudioTakeOff);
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
