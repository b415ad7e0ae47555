namespace Pawnhollow;

/// <summary>
/// Saves what the child owns, and makes sure that it has what it needs. Whatever can't be put back is kept in the record, so that it
/// comes back with the next version that knows it.
/// </summary>
public sealed class InventorySaver : SaverBase<InventorySaveData>
{
    /// <summary>Under this name a save holds what the child owns.</summary>
    public const string UsualGuid = "inventory";

    private readonly List<InventoryItemSaveData> kept = [];

    /// <summary>What the record named that was loaded. One that is saved now also names what the child has yet to get.</summary>
    private List<InventoryItemSaveData> loaded = [];

    private bool hasStarted;

    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Inject] private readonly ItemDataBase itemDatabase = null!;
    [Inject(Optional = true)] private readonly WorldSystem? worldSystem = null;

    /// <summary>What every child must have, also one that has played before there was such a thing.</summary>
    public IReadOnlyList<Item> MandatoryItems { get; init; } = [];

    private Inventory Inventory => inventorySystem.Inventory;

    public override string Save()
    {
        SaveData.Items =
        [
            .. Inventory.Layers.SelectMany(layer => layer.InventoryItems)
                .Select(entry => new InventoryItemSaveData(entry.Name, entry.Amount, entry.Position, false)),
            .. kept,
        ];
        SaveData.Deals = inventorySystem.ItemLedger.Deals;
        return base.Save();
    }

    public override void Load(string record)
    {
        base.Load(record);
        loaded = SaveData.Items;
        inventorySystem.ItemLedger.Deals = SaveData.Deals;
        kept.Clear();
        Inventory.ClearAmounts();
        foreach (var saved in loaded) Restore(saved);
        if (hasStarted) ProvideWhatIsNeededHere();
        // Everybody reads it anew; a load tells of no single change.
        inventorySystem.Inventory = Inventory;
    }

    /// <summary>Gives the child what it lacks of the things that a part of the world needs.</summary>
    public void CheckInventoryPieceRequirements(IEnumerable<InventoryPieceRequirement> requirements)
    {
        foreach (var (item, amount) in requirements) Provide(item, amount, "A piece that is needed here");
    }

    /// <summary>By now everything has been loaded.</summary>
    protected override void OnStarted()
    {
        hasStarted = true;
        ProvideWhatIsNeededHere();
        _ = Run(AddMandatoryItems);
    }

    private void ProvideWhatIsNeededHere()
    {
        if (worldSystem is not null) CheckInventoryPieceRequirements(worldSystem.InventoryPieceRequirements);
    }

    private async Task AddMandatoryItems()
    {
        await EndOfFrame();
        await EndOfFrame();
        foreach (var item in MandatoryItems)
        {
            // What the child had and gave away is its own business.
            if (loaded.TrueForAll(saved => saved.Item != item.Name)) Provide(item, 1, "MandatoryItem exception");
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
            kept.Add(saved);
            Game.Log.Error($"{this} keeps {saved.Amount} {saved.Item} for later: {exception.Message}");
        }
    }

    private void Provide(Item item, int amount, string what)
    {
        try
        {
            var held = Inventory.Count(item);
            if (held < amount) Inventory.AddItem(item, amount - held);
        }
        catch (Exception exception)
        {
            Game.Log.Error($"{what} for item {item.Name}: {exception.Message}");
        }
    }
}
