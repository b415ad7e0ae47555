namespace Pawnhollow.Shelf;

/// <summary>Is reached when a piece steps on the cell of its object.</summary>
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
