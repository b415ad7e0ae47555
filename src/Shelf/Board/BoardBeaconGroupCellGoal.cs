namespace Pawnhollow.Shelf;

/// <summary>Goal that is reached when a piece enters a cell.</summary>
public sealed class BoardBeaconGroupCellGoal : BeaconGroupGoal
{
    /// <summary>The object on the cell. By default this one.</summary>
    [Self] public BoardPieceInteractor Interactor { get; init; } = null!;

    protected override void OnCreated() => Interactor.Entered += Enter;

    protected override void OnDestroyed() => Interactor.Entered -= Enter;

    private async Task Enter(BoardPieceInteractor entered)
    {
        if (Enabled) Accomplished = true;
        await Frame();
    }
}
