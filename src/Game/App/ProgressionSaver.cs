namespace Pawnhollow;

/// <summary>
/// Counts what the child owns before each save, for those who can't read the save itself. It lies beside a saver, which calls it.
/// </summary>
public sealed class ProgressionSaver : Component, ISaveCallbackReceiver
{
    [Inject] private readonly ProfileStatusManager profileStatusManager = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;

    public required Item Coins { get; init; }

    public required Item Crowns { get; init; }

    public required ItemType Cards { get; init; }

    public required ItemType Outfits { get; init; }

    public required ItemType ChessPieces { get; init; }

    public required ItemType Collectables { get; init; }

    public void OnBeforeSave()
    {
        var status = profileStatusManager.ProfileStatus;
        status.Crowns = inventorySystem.Inventory.Count(Crowns);
        status.Coins = inventorySystem.Inventory.Count(Coins);
        status.Cards = Count(Cards);
        status.Outfits = Count(Outfits);
        status.ChessPieces = Count(ChessPieces);
        status.Collectables = Count(Collectables);
    }

    public void OnAfterLoad()
    {
    }

    private int Count(ItemType type) => inventorySystem.Inventory.ContainsLayer(type)
        ? inventorySystem.Inventory.GetLayer(type).InventoryItems.Sum(entry => entry.Amount)
        : 0;
}
