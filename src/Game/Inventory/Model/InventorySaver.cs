namespace Pawnhollow;

/// <summary>
/// Saves and restores the inventory, and adds required items that are missing. Items that can't be restored stay in the save, so that a
/// later version that knows them can restore them.
/// </summary>
public sealed class InventorySaver : SaverBase<InventorySaveData>
{
    /// <summary>The save ID of the inventory.</summary>
    public const string UsualGuid = "inventory";

    private readonly List<InventoryItemSaveData> unrestored = [];

    /// <summary>
    /// The items of the loaded save. Kept separately, because the next save also names items that the player does not own yet.
    /// </summary>
    private List<InventoryItemSaveData> loaded = [];

    private bool hasStarted;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject(Optional = true)] private readonly WorldSystem? worldSystem = null;

    /// <summary>Items that every player must have, even if the save is older than the item.</summary>
    public IReadOnlyList<Item> MandatoryItems { get; init; } = [];

    private Inventory Inventory => inventorySystem.Inventory;

    public override string Save()
    {
        SaveData.Items =
        [
            .. Inventory.Layers.SelectMany(layer => layer.InventoryItems)
                .Select(entry => new InventoryItemSaveData(entry.Name, entry.Amount, entry.Position, false)),
            .. unrestored,
        ];
        SaveData.Deals = inventorySystem.ItemLedger.Deals;
        return base.Save();
    }

    public override void Load(string record)
    {
        base.Load(record);
        loaded = SaveData.Items;
        inventorySystem.ItemLedger.Deals = SaveData.Deals;
        unrestored.Clear();
        Inventory.ClearAmounts();
        foreach (var saved in loaded) Restore(saved);
        if (hasStarted) AddRequiredPieces();
        // Loading raises no events for single items, so set the inventory to make all listeners read it again.
        inventorySystem.Inventory = Inventory;
    }

    /// <summary>Adds the missing pieces that a part of the world requires.</summary>
    public void CheckInventoryPieceRequirements(IEnumerable<InventoryPieceRequirement> requirements)
    {
        foreach (var (item, amount) in requirements) AddMissing(item, amount, "required piece");
    }

    /// <summary>Runs when all savers have loaded their data.</summary>
    protected override void OnStarted()
    {
        hasStarted = true;
        AddRequiredPieces();
        _ = Run(AddMandatoryItems);
    }

    private void AddRequiredPieces()
    {
        if (worldSystem is not null) CheckInventoryPieceRequirements(worldSystem.InventoryPieceRequirements);
    }

    private async Task AddMandatoryItems()
    {
        await EndOfFrame();
        await EndOfFrame();
        foreach (var item in MandatoryItems)
        {
            // Skip items that the save names: the player had them and gave them away.
            if (loaded.TrueForAll(saved => saved.Item != item.Name)) AddMissing(item, 1, "mandatory item");
        }
    }

    private void Restore(InventoryItemSaveData saved)
    {
        if (itemDatabase.DeletedItems.Contains(saved.Item)) return;
        try
        {
            if (!itemDatabase.ContainsItem(saved.Item))
                throw new InvalidOperationException($"The item {saved.Item} does not longer exist in the item data base");
            var item = itemDatabase.GetItem(saved.Item);
            Inventory.GetLayer(item.ItemType).Restore(item, saved.Position, saved.Amount);
        }
        catch (Exception exception)
        {
            unrestored.Add(saved);
            Game.Log.Error(
                $"Could not restore {saved.Amount} × {saved.Item}; the entry stays in the save for a later version: {exception.Message}");
        }
    }

    private void AddMissing(Item item, int amount, string what)
    {
        try
        {
            var held = Inventory.Count(item);
            if (held < amount) Inventory.AddItem(item, amount - held);
        }
        catch (Exception exception)
        {
            Game.Log.Error($"Could not add the {what} {item.Name}: {exception.Message}");
        }
    }
}
