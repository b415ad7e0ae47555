namespace Pawnhollow;

/// <summary>All that the child owns.</summary>
public class Inventory
{
    public virtual void RemoveItem(Item item, int amount)
    {
    }
}
