namespace Pawnhollow;

/// <summary>
/// Shows play in the open world: flowers where the child's piece can go, berries where those can who give hints, and the view that goes
/// along. While it is the child's turn, the piece can become another one in the bar.
/// </summary>
public sealed class WorldPresenter : Component
{
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;
    [Inject(Optional = true)] private readonly CameraSystem? camera = null;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? bar = null;
    [Parent] private readonly Board board = null!;
    [Self] private readonly LeaderModeRules rules = null!;
    [Child] private readonly BoardHighlight markers = null!;

    private ChessPieceMenuSwitchController? switching;
    private BoardPiece? leader;

    /// <summary>Shows where the child's piece can go.</summary>
    public BoardHighlighter HighlightPlayer { get; init; } = new HighlighterLeader();

    /// <summary>Shows where those can go who give hints.</summary>
    public BoardHighlighter HighlightOthers { get; init; } = new GenericHighlight();

    /// <summary>Where the child finds the way without help.</summary>
    public IReadOnlyList<Area> NoHintsAreas { get; set; } = [];

    /// <summary>Heard when an enemy catches the child's piece.</summary>
    public AudioEvent? PlayerEatenAudio { get; init; }

    /// <summary>Heard when the child's piece is there again.</summary>
    public AudioEvent? PlayerRepop { get; init; }

    /// <summary>Heard when the child's piece walks back to where its move began.</summary>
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
                else Invite(piece);
                break;
            case PlayEvent.MoveStarted(var piece, var to):
                markers.ClearPiece(piece);
                if (piece != leader) break;
                if (to is { } goal) camera?.AnticipateMove(goal, piece.ComputeMovesFrom(goal, board));
                if (switching is not null) switching.Enabled = false;
                break;
            case PlayEvent.TurnEnded(var piece):
                if (piece is { IsAlive: true, DisplayHint: true }) markers.HighlightCells(piece, HighlightOthers);
                break;
            case PlayEvent.PlayerCaptured: audio?.PlayAtCamera(PlayerEatenAudio); break;
            case PlayEvent.PlayerRespawned: audio?.PlayAtCamera(PlayerRepop); break;
            case PlayEvent.PlayerReturning: audio?.PlayAtCamera(PlayerComeBack); break;
            case PlayEvent.SessionEnded:
                StopSwitching();
                camera?.FollowOnly();
                markers.Reset();
                break;
        }
    }

    private void Invite(BoardPiece piece)
    {
        leader = piece;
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

    /// <summary>What is closed beside the piece can be touched, too, and says why.</summary>
    private IEnumerable<Cell> FindClosed(BoardPiece piece) =>
        board.GetPieces().Where(other => (other.Cell - piece.Cell).Steps == 1 && other.GameObject.Find<IBarrier>() is { IsClosed: true })
            .Select(other => other.Cell);

    private void StopSwitching()
    {
        if (switching is not null) switching.Enabled = false;
        switching = null;
    }
}
