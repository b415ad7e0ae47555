namespace Pawnhollow;

/// <summary>
/// Starts the tutorial on the same object when the player's piece enters the cells or is there at the start, and stops it when the piece
/// leaves them. Skips it if it is complete or its conditions are not met.
/// </summary>
public sealed class InteractorTutorial(IReadOnlyCollection<Cell> cells) : BoardPieceInteractor
{
    [Inject] private readonly TutorialManager tutorialManager = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly PieceTutorial tutorial = null!;

    public override bool IsInSensors(Cell cell) => cells.Contains(cell);

    public override async Task OnEnterSensor(BoardPiece piece, Board board)
    {
        StartTutorial();
        await Frame();
    }

    public override async Task OnExitSensor(BoardPiece piece, Board board)
    {
        tutorialManager.AbortTuto(tutorial);
        await Frame();
    }

    /// <summary>If the game was closed during the tutorial, the piece is still on the cells: start it again.</summary>
    protected override void OnStarted() => _ = Run(async () =>
    {
        await Frame();
        if (players.Player?.BoardPiece is { } piece && IsInSensors(piece.Cell)) StartTutorial();
    });

    private void StartTutorial()
    {
        if (tutorial is { IsComplete: false, ConditionsAreInPlace: true }) tutorialManager.LaunchTuto(tutorial);
    }
}
