namespace Pawnhollow;

/// <summary>Knows the inventory with which the child plays now.</summary>
public class InventorySystem
{
    public Inventory Inventory { get; set; } = new();
}
