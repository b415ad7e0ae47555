namespace Pawnhollow;

/// <summary>
/// Shows play in the open world: move markers for the player's piece, threat markers for pieces that give hints, and the camera. During the
/// player's turn, the piece bar can switch the piece.
/// </summary>
public sealed class WorldPresenter : Component
{
    [Inject] private readonly AudioSystem audio = null!;
    [Inject(Optional = true)] private readonly CameraSystem? camera = null;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? bar = null;
    [Parent] private readonly Board board = null!;
    [Self] private readonly LeaderModeRules rules = null!;
    [Child] private readonly BoardHighlight markers = null!;

    private ChessPieceMenuSwitchController? switching;
    private BoardPiece? playerPiece;

    /// <summary>Layout of the markers for the player's piece.</summary>
    public BoardHighlighter HighlightPlayer { get; init; } = new HighlighterLeader();

    /// <summary>Layout of the markers for other pieces that give hints.</summary>
    public BoardHighlighter HighlightOthers { get; init; } = new GenericHighlight();

    /// <summary>
    /// Areas in which the player's piece gets no markers for free cells, so that the player finds the path alone. Pawns and knights keep them.
    /// </summary>
    public IReadOnlyList<Area> NoHintsAreas { get; set; } = [];

    /// <summary>Played when an enemy captures the player's piece.</summary>
    public AudioEvent? PlayerEatenAudio { get; init; }

    /// <summary>Played when the player's piece reappears.</summary>
    public AudioEvent? PlayerRepop { get; init; }

    /// <summary>Played when the player's piece returns to where its move began.</summary>
    public AudioEvent? PlayerComeBack { get; init; }

    protected override void OnCreated()
    {
        markers.Board = board;
        rules.Published += moment =>
        {
            Show(moment);
            return Task.CompletedTask;
        };
    }

    protected override void OnDestroyed() => StopSwitching();

    private void Show(PlayEvent moment)
    {
        switch (moment)
        {
            case PlayEvent.PieceSelected(var piece):
                if (piece is null) markers.Reset();
                else ShowMoves(piece);
                break;
            case PlayEvent.MoveStarted(var piece, var to):
                markers.ClearPiece(piece);
                if (piece != playerPiece) break;
                if (to is { } goal) camera?.AnticipateMove(goal, piece.ComputeMovesFrom(goal, board));
                if (switching is not null) switching.Enabled = false;
                break;
            case PlayEvent.TurnEnded(var piece):
                if (piece is { IsAlive: true, DisplayHint: true }) markers.HighlightCells(piece, HighlightOthers);
                break;
            case PlayEvent.PlayerCaptured: audio.PlayAtCamera(PlayerEatenAudio); break;
            case PlayEvent.PlayerRespawned: audio.PlayAtCamera(PlayerRepop); break;
            case PlayEvent.PlayerReturning: audio.PlayAtCamera(PlayerComeBack); break;
            case PlayEvent.SessionEnded:
                StopSwitching();
                camera?.StopFraming();
                markers.Reset();
                break;
        }
    }

    private void ShowMoves(BoardPiece piece)
    {
        playerPiece = piece;
        if (bar is not null && board.Controller is { } session) switching ??= new ChessPieceMenuSwitchController(session.Switcher, bar);
        if (switching is not null) switching.Enabled = true;
        var moves = piece.ComputeMoves(board);
        if (camera is not null)
        {
            camera.Follow = piece.GameObject;
            camera.KeepInView(piece.Cell, moves.Concat(FindClosed(piece)));
        }
        var threatened = PieceAwareness.FindKnownDangers(board, piece, moves);
        var isAlone = NoHintsAreas.Any(area => area.Contains(piece.GameObject.WorldPosition));
        markers.HighlightCells(piece, HighlightPlayer, isAlone, threatened);
        var hinting = PieceAwareness.GetVisiblePieces(board, piece).FindAll(other => other.DisplayHint);
        markers.ClearPieces(other => other != piece && !hinting.Contains(other));
        foreach (var other in hinting) markers.HighlightCells(other, HighlightOthers);
    }

    /// <summary>
    /// Returns the cells of closed barriers beside the piece. They must be visible too: a tap on one shows why it is closed.
    /// </summary>
    private IEnumerable<Cell> FindClosed(BoardPiece piece) =>
        board.GetPieces().Where(other => (other.Cell - piece.Cell).Steps == 1 && other.GameObject.Find<IBarrier>() is { IsClosed: true })
            .Select(other => other.Cell);

    private void StopSwitching()
    {
        if (switching is not null) switching.Enabled = false;
        switching = null;
    }
}
