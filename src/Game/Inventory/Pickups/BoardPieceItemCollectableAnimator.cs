namespace Pawnhollow;

/// <summary>Animates keys, shells and other collectables into the bag.</summary>
public class BoardPieceItemCollectableAnimator : BoardPieceItemAnimator
{
    /// <summary>Final scale of an item that flies into the bag.</summary>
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
            await itemFlight.FlyTo(InventoryButton, DisappearTime, Ease.QuadInOut, InBag);
            itemFlight.Figure.GameObject.Active = false;
            itemFlight.Arrive();
            Play(AudioArrived);
            await InventoryButton.Pulse();
        }
    }

    protected override AudioEvent? SoundOf(Item item) =>
        item.Name.Contains("key", StringComparison.OrdinalIgnoreCase) ? AudioKey : AudioFound;
}
