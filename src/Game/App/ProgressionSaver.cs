namespace Pawnhollow;

/// <summary>Writes the number of owned items into each save, for code that does not read the inventory itself.</summary>
public sealed class ProgressionSaver : Component
{
    [Inject] private readonly SaveSerializer saves = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public required Item Coins { get; init; }

    public required Item Crowns { get; init; }

    public required ItemType Cards { get; init; }

    public required ItemType Outfits { get; init; }

    public required ItemType ChessPieces { get; init; }

    public required ItemType Collectables { get; init; }

    protected override void OnCreated() => saves.Saving += Write;

    private void Write(ProfileStatus status)
    {
        status.Crowns = inventorySystem.Inventory.Count(Crowns);
        status.Coins = inventorySystem.Inventory.Count(Coins);
        status.Cards = Count(Cards);
        status.Outfits = Count(Outfits);
        status.ChessPieces = Count(ChessPieces);
        status.Collectables = Count(Collectables);
    }

    private int Count(ItemType type) => inventorySystem.Inventory.ContainsLayer(type)
        ? inventorySystem.Inventory.GetLayer(type).InventoryItems.Sum(entry => entry.Amount)
        : 0;
}
