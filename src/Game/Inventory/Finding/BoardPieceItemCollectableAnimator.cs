namespace Pawnhollow;

/// <summary>Keys, shells and whatever else the child collects fly into the bag.</summary>
public class BoardPieceItemCollectableAnimator : BoardPieceItemAnimator
{
    /// <summary>How small things are when the bag swallows them.</summary>
    private const float InBag = 0.4f;

    public required InventoryToggler InventoryButton { get; init; }

    public AudioEvent? AudioKey { get; init; }

    public override async Task PickUp(Flight flight)
    {
        await Appear(flight);
        await PutIntoBag(flight);
    }

    protected async Task PutIntoBag(Flight flight)
    {
        using (InventoryButton.HoldOpen())
        {
            await flight.FlyTo(InventoryButton, DisappearTime, DisappearEase, InBag);
            flight.Figure.Thing.Active = false;
            flight.Arrive();
            Play(AudioThere);
            await InventoryButton.Bump();
        }
    }

    protected override AudioEvent? SoundOf(Item item) =>
        item.Name.Contains("key", StringComparison.OrdinalIgnoreCase) ? AudioKey : AudioFound;
}
