namespace Pawnhollow;

/// <summary>Puts items on boards and lets them fly to the child's inventory.</summary>
public class BoardPieceItemSystem : Component
{
    /// <summary>Whether an item is on its way.</summary>
    public bool IsPickingItem { get; protected set; }

    /// <summary>Shows at once what the child has.</summary>
    public virtual void RefreshCounters()
    {
    }

    public virtual BoardPieceItem Spawn(Item item, Board board, Cell cell)
    {
        var template = item.ItemTemplate ?? throw new ArgumentException($"The item {item.Name} has no object that could lie on a board.", nameof(item));
        var thing = template();
        thing.Position = cell.Centre;
        Thing.Scene.Add(thing);
        return thing.Get<BoardPieceItem>();
    }

    public virtual Task SpawnAndPickUp(Item item, Board board, Cell cell, bool destroyOnFinish, bool applyInventory) => Task.CompletedTask;
}
