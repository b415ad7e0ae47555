namespace Pawnhollow;

/// <summary>Animates keys, shells and other collectables into the bag.</summary>
public class BoardPieceItemCollectableAnimator : BoardPieceItemAnimator
{
    public required InventoryToggler InventoryButton { get; init; }

    /// <summary>Final scale of an item that flies into the bag.</summary>
    public float DisappearScale { get; init; } = 0.4f;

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
            await itemFlight.FlyTo(InventoryButton, DisappearTime, DisappearEase, DisappearScale, DisappearScaleEase);
            itemFlight.Figure.GameObject.Active = false;
            itemFlight.Arrive();
            Play(AudioArrived);
            await InventoryButton.Pulse();
        }
    }

    protected override AudioEvent? SoundOf(Item item) =>
        item.Name.Contains("key", StringComparison.OrdinalIgnoreCase) ? AudioKey : AudioFound;
}
