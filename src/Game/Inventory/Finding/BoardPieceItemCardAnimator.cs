namespace Pawnhollow;

/// <summary>A card grows until it can be read, and goes into the bag when the child has seen it.</summary>
public sealed class BoardPieceItemCardAnimator : BoardPieceItemCollectableAnimator
{
    [Inject] private readonly Screens screens = null!;

    private bool isTaken;

    public required NewCardView NewCardView { get; init; }

    public override async Task PickUp(Flight flight)
    {
        await Appear(flight);
        // Cards that come at once are looked at one after the other.
        while (isTaken) await Until(() => !isTaken);
        isTaken = true;
        try
        {
            await Present(flight);
        }
        finally
        {
            isTaken = false;
        }
        Play(AudioGo);
        await PutIntoBag(flight);
    }

    private async Task Present(Flight flight)
    {
        await flight.FlyTo(NewCardView.CardView, 0.35, Ease.BackOut);
        flight.Figure.Opacity = 0;
        NewCardView.CardView.Card = (Card)flight.Item;
        await screens.Show(NewCardView);
        flight.Figure.Opacity = 1;
    }
}
