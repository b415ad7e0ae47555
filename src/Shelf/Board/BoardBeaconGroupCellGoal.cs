namespace Pawnhollow.Shelf;

/// <summary>Goal that is reached when a piece enters the cell of this object.</summary>
public sealed class BoardBeaconGroupCellGoal : BeaconGroupGoal
{
    [Self] private readonly BoardPieceInteractor interactor = null!;

    protected override void OnCreated() => interactor.Entered += Enter;

    protected override void OnDestroyed() => interactor.Entered -= Enter;

    private async Task Enter(BoardPieceInteractor entered)
    {
        if (Enabled) Accomplished = true;
        await Frame();
    }
}
