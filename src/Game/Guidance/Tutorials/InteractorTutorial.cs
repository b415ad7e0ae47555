namespace Pawnhollow;

/// <summary>
/// Starts a tutorial when the player's piece enters the cells or is there at the start. Skips it if it is complete or its conditions are
/// not met.
/// </summary>
public sealed class InteractorTutorial(IReadOnlyCollection<Cell> cells) : BoardPieceInteractor
{
    [Inject] private readonly TutorialManager tutorialManager = null!;

    /// <summary>The tutorial to start. By default the one on this object.</summary>
    [Self] public TutorialBase Tutorial { get; init; } = null!;

    /// <summary>Whether the tutorial is stopped when the piece leaves the cells.</summary>
    public bool CancelOnExitSensor { get; init; } = true;

    public override bool IsInSensors(Cell cell) => cells.Contains(cell);

    public override async Task OnEnterSensor(BoardPiece piece, Board board)
    {
        StartTutorial();
        await Frame();
    }

    public override async Task OnExitSensor(BoardPiece piece, Board board)
    {
        Game.Log.Info("OUT Tuto");
        if (CancelOnExitSensor) tutorialManager.AbortTuto(Tutorial);
        await Frame();
    }

    private void StartTutorial()
    {
        if (Tutorial is { IsComplete: false, ConditionsAreInPlace: true }) tutorialManager.LaunchTuto(Tutorial);
    }
}
