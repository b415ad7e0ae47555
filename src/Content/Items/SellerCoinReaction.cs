namespace Pawnhollow.Content;

/// <summary>Makes the seller clap for each coin that the player finds near his stall, as long as he has goods to sell.</summary>
public sealed class SellerCoinReaction : Component
{
    [Inject] private readonly InventorySystem inventory = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Child] private readonly Seller seller = null!;

    private int coins;

    /// <summary>The cells on which the player must be for the seller to react.</summary>
    public required IReadOnlyCollection<Cell> Near { get; init; }

    protected override void OnStarted()
    {
        coins = inventory.Inventory.Count(Game.Content.Get<Item>("coin"));
        inventory.ItemAmounted += OnItemAmounted;
    }

    protected override void OnDestroyed() => inventory.ItemAmounted -= OnItemAmounted;

    private void OnItemAmounted(ItemChange change)
    {
        if (change.Item.Name != "coin") return;
        if (change.Amount > coins && seller.HasGoods() && players.Player is { } player && Near.Contains(player.BoardPiece.Cell)) seller.Trade();
        coins = change.Amount;
    }
}
