/*
 * Fills a scrolling grid with one InventoryItemDebug for each item that the current inventory has
 * a layer for, or shows a message if the scene offers no inventory or item database.
 */
namespace Pawnhollow;

/// <summary>Debug page with all items. A tap adds one to the inventory; the small button removes one.</summary>
public sealed class InventoryDebugMenu : DebuggerMenu
{
    [Inject(Optional = true)] private readonly InventorySystem? inventorySystem = null;
    [Inject(Optional = true)] private readonly ItemDataBase? itemDataBase = null;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (inventorySystem is null || itemDataBase is null)
        {
            Add(MakeLabel("There is an inventory only on boards. Go to one first.").Sized(700, 80).At(Anchor.Middle));
            return;
        }
        var grid = new Grid(gap: 8, name: "Items") { CellSize = new(InventoryItemDebug.Side, InventoryItemDebug.Side) }.Aligned(Anchor.TopLeft);
        var layers = inventorySystem.Inventory.SupportedLayers.ToList();
        // Sorts by the position of the item's layer. OrderBy is stable, so items of the same layer
        // keep their order from the database.
        foreach (var item in itemDataBase.Items.Where(item => layers.Contains(item.ItemType)).OrderBy(item => layers.IndexOf(item.ItemType)))
            grid.Add(new InventoryItemDebug(item));
        Add(MakeScrollable(grid));
    }
}
