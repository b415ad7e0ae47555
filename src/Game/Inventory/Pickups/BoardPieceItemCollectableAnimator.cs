namespace Pawnhollow;

/// <summary>Keys, shells and whatever else the child collects fly into the bag.</summary>
public class BoardPieceItemCollectableAnimator : BoardPieceItemAnimator
{
    /// <summary>How small things are when the bag swallows them.</summary>
    private const float InBag = 0.4f;

    public required InventoryToggler InventoryButton { get; init; }

    public AudioEvent? AudioKey { get; init; }

    public override async Task PickUp(ItemFlight itemFlight)
    {
        await Appear(itemFlight);
        await PutIntoBag(itemFlight);
    }

    protected async Task PutIntoBag(ItemFlight itemFlight)
    {
        using (InventoryButton.HoldOpen())
        {
            await itemFlight.FlyTo(InventoryButton, DisappearTime, DisappearEase, InBag);
            itemFlight.Figure.GameObject.Active = false;
            itemFlight.Arrive();
            Play(AudioThere);
            await InventoryButton.Bump();
        }
    }

    protected override AudioEvent? SoundOf(Item item) =>
        item.Name.Contains("key", StringComparison.OrdinalIgnoreCase) ? AudioKey : AudioFound;
}
