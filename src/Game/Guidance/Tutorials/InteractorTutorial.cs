namespace Pawnhollow;

/// <summary>
/// Begins a lesson when the child's piece comes to its cells, or is there at the start, unless it is complete or makes no sense now.
/// </summary>
public sealed class InteractorTutorial(IReadOnlyCollection<Cell> cells) : BoardPieceInteractor
{
    [Inject] private readonly TutorialManager tutorialManager = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Self] private readonly TutorialBase tutorial = null!;

    /// <summary>Ends it when the piece leaves them.</summary>
    public bool CancelOnExitSensor { get; init; }

    public override bool IsInSensors(Cell cell) => cells.Contains(cell);

    public override async Task OnEnterSensor(BoardPiece piece, Board board)
    {
        Begin();
        await Frame();
    }

    public override async Task OnExitSensor(BoardPiece piece, Board board)
    {
        if (CancelOnExitSensor) tutorialManager.AbortTuto(tutorial);
        await Frame();
    }

    /// <summary>Who was in the midst of it when the game ended still stands there.</summary>
    protected override void OnStarted() => _ = Run(async () =>
    {
        await Frame();
        if (players.Player.IfAlive()?.BoardPiece is { } piece && IsInSensors(piece.Cell)) Begin();
    });

    private void Begin()
    {
        if (tutorial is { IsComplete: false, ConditionsAreInPlace: true }) tutorialManager.LaunchTuto(tutorial);
    }
}
