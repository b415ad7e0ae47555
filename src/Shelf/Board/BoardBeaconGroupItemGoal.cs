namespace Pawnhollow.Shelf;

/// <summary>
/// Goal that is reached when a piece enters a cell and the inventory holds all required items. Also counts before its group is open.
/// </summary>
public sealed class BoardBeaconGroupItemGoal(params IReadOnlyList<(Item Item, int Amount)> itemGoals) : BeaconGroupGoal
{
    [Inject] private readonly InventorySystem inventorySystem = null!;

    /// <inheritdoc cref="BoardBeaconGroupCellGoal.Interactor"/>
    [Self] public BoardPieceInteractor Interactor { get; init; } = null!;

    protected override void OnCreated() => Interactor.Entered += Enter;

    protected override void OnDestroyed() => Interactor.Entered -= Enter;

    private async Task Enter(BoardPieceInteractor entered)
    {
        var inventory = inventorySystem.Inventory;
        Accomplished = itemGoals.All(goal => inventory.ContainsItem(goal.Item) && inventory.Count(goal.Item) >= goal.Amount);
        await Frame();
    }
}
