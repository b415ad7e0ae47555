namespace Pawnhollow.Shelf;

/// <summary>
/// Goal that is reached when a piece enters the cell of this object and the inventory holds all required items. Also counts before its
/// group is open.
/// </summary>
public sealed class BoardBeaconGroupItemGoal(params IReadOnlyList<(Item Item, int Amount)> itemGoals) : BeaconGroupGoal
{
    [Inject] private readonly InventorySystem inventorySystem = null!;
    [Self] private readonly BoardPieceInteractor interactor = null!;

    protected override void OnCreated() => interactor.Entered += Enter;

    protected override void OnDestroyed() => interactor.Entered -= Enter;

    private async Task Enter(BoardPieceInteractor entered)
    {
        var inventory = inventorySystem.Inventory;
        Accomplished = itemGoals.All(goal => inventory.ContainsItem(goal.Item) && inventory.Count(goal.Item) >= goal.Amount);
        await Frame();
    }
}
