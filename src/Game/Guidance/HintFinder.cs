using System.Numerics;

namespace Pawnhollow;

/// <summary>Knows what a child could touch next to come on: a square, one of its pieces, or a piece in the bar.</summary>
public sealed class HintFinder : Component
{
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;
    [Inject(Optional = true)] private readonly BoardPieceItemSystem? items = null;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? bar = null;
    [Inject(Optional = true)] private readonly ICellVisibility? cellVisibility = null;

    private BattleRuler[] battles = [];
    private BoardTradingSpot[] spots = [];
    private IObjective[] ends = [];
    private InteractorLaunchBattle[] challenges = [];
    private Advice? advice;

    /// <summary>Whether the child is in a fight.</summary>
    public bool IsFighting => Array.Exists(battles, battle => battle.IsRunning);

    /// <summary>
    /// What the child fights for, while all its pieces are there: the crown, the friend to be caught, the square where its pawn becomes a queen, or
    /// else the king of the other side. Where there is none, everybody has to be taken, one after the other.
    /// </summary>
    public BoardPiece? FindBattleObjective()
    {
        if (Array.Find(battles, battle => battle.IsRunning) is not { } battle || battle.GameObject.Find<BattlePresenter>() is { IsOpen: false }) return null;
        var (own, others) = (battle.GetSide(player: true), battle.GetSide(player: false));
        return others.Find(piece => piece.GameObject.Find<ICollectible>() is { IsPrize: true })
            ?? others.Find(piece => piece.IsFriend)
            ?? (own.Exists(piece => piece.PieceName == "p") ? FindPromotion(battle) : null)
            ?? others.Find(piece => piece.PieceName == "k")
            ?? others.FirstOrDefault();
    }

    /// <summary>Whether the child walks over boards and it is its turn.</summary>
    public bool IsOnWay => StateKey is not null;

    /// <summary>As long as this stays the same, so does the way; none while it is not the child's turn.</summary>
    public (Cell Cell, string PieceName, int Friends)? StateKey => FindWalk() is var (leader, _, _)
        ? (leader.Cell, leader.PieceName, bar?.ChessPieceViews.Count(view => view.Visible) ?? 0)
        : null;

    /// <summary>The place in the world; none while it is not the child's turn, or when there is nothing to recommend.</summary>
    public Vector2? FindNextTouch()
    {
        if (Array.Find(battles, battle => battle.IsRunning) is { } battle) return battle.PlayerTurn ? FindInBattle(battle) : null;
        if (FindWalk() is not var (leader, board, session) || FindWay(leader, board, session, CanTouch) is not { } hintPath) return null;
        return hintPath.PieceName == leader.PieceName ? hintPath.First.Centre : FindSeat(hintPath.PieceName)?.Face;
    }

    /// <summary>Where the piece would stand after that, and after each touch that follows. In a fight that can't be said.</summary>
    public IReadOnlyList<Cell> FindPath() =>
        FindWalk() is var (leader, board, session) ? FindWay(leader, board, session, _ => true)?.Stops ?? [] : [];

    protected override void OnStarted()
    {
        battles = [.. GameObject.Scene.All<BattleRuler>(includeInactive: true)];
        spots = [.. GameObject.Scene.All<BoardTradingSpot>(includeInactive: true)];
        ends = [.. GameObject.Scene.All<IObjective>(includeInactive: true)];
        challenges = [.. GameObject.Scene.All<InteractorLaunchBattle>(includeInactive: true)];
    }

    /// <summary>The child's piece, on whose turn everybody waits.</summary>
    private (BoardPiece Leader, Board Board, BoardController Session)? FindWalk()
    {
        if (IsFighting) return null;
        if (players.Player.IfAlive()?.BoardPiece is not { Selected: true } leader) return null;
        // It has only just come to another board.
        if (sequence?.CurrentCells.Contains(leader.Cell) == false) return null;
        if (leader.GameObject.FindAbove<Board>()?.PlayBoard is not { Controller: { } session } board) return null;
        var isTurn = session is { CurrentState: BoardController.State.Playing, Moves.Count: 0 }
            && board.Ruler is { PlayerTurn: true };
        return isTurn ? (leader, board, session) : null;
    }

    /// <summary>
    /// To the next board or to the piece that bars the way there, if need be as another piece; else to what is worth having, and at last to whoever
    /// likes to play again.
    /// </summary>
    private HintPath? FindWay(BoardPiece leader, Board board, BoardController session, Func<Cell, bool> canTouch)
    {
        var ways = new PathFinder(leader, board.Root, cell => sequence?.CurrentCells.Contains(cell) != false, canTouch);
        BoardPieceConfig[] friends = [.. (session.Switcher.Config?.Pieces ?? []).Where(piece => FindSeat(piece.PieceName) is not null)];
        Func<Cell, bool>[] goals =
        [
            LeadsOn,
            Here(ways.Friends).Contains,
            Here(ways.Hunters).Contains,
            Here(spots.Where(spot => spot.Trader is BoardDoor && spot.Trader.CanTrade()).Select(spot => spot.BoardPiece)).Contains,
            Here(items?.PieceItems.Select(item => item.BoardPiece) ?? []).Contains,
            Here(challenges.Select(challenge => challenge.BoardPiece)).Contains,
        ];
        // Who gets there as it is needn't become anybody else.
        return goals.Select(goal => ways.Find(goal) ?? ways.Find(goal, friends)).FirstOrDefault(hintPath => hintPath is not null);
    }

    private bool CanTouch(Cell cell) => cellVisibility?.IsVisible(cell) != false;

    /// <summary>Where a piece that the child has sits in the bar.</summary>
    private ChessPieceView? FindSeat(string piece) => bar?.GetChessPieceView(piece) is { Visible: true } seat ? seat : null;

    /// <summary>The next board, the end of the way, and a fight on it that has yet to be won.</summary>
    private bool LeadsOn(Cell cell) => sequence?.IsEntryOfNextBoard(cell) == true || Array.Exists(ends, end => end.IsObjective(cell))
        || Array.Exists(battles, battle => !battle.IsOpenToWorld && battle.BattleBoard.Navigation.Contains(cell));

    /// <summary>Where they stand, as far as that is on the child's board.</summary>
    private HashSet<Cell> Here(IEnumerable<BoardPiece?> pieces) =>
        [.. pieces.OfType<BoardPiece>().Select(piece => piece.Cell).Where(cell => sequence?.CurrentCells.Contains(cell) != false)];

    /// <summary>Where pawns of the child become something greater.</summary>
    private static BoardPiece? FindPromotion(BattleRuler battle) => battle.BattleBoard.Pieces
        .FirstOrDefault(piece => piece.GameObject.Find<InteractorPromotion>() is { } place && place.AllowedTeam == battle.Settings.PlayerTeam);

    /// <summary>The piece with the best move, and once it is chosen, where it could go. It says the same as long as no piece moves.</summary>
    private Vector2? FindInBattle(BattleRuler battle)
    {
        var selected = battle.Selected.IfAlive();
        var position = string.Join(' ', battle.GetSide(player: true).Concat(battle.GetSide(player: false)).Select(piece => piece.Cell));
        if (advice is null || advice.Position != position || selected is not null && selected != advice.Piece)
            advice = FindMove(battle, selected) is var (piece, to) ? new Advice(position, piece, to) : null;
        return advice is null ? null : (advice.Piece == selected ? advice.To : advice.Piece.Cell).Centre;
    }

    private (BoardPiece Piece, Cell To)? FindMove(BattleRuler battle, BoardPiece? selected)
    {
        var board = new BoardSimulator(battle.BattleBoard);
        var king = board.GetKing(battle.Settings.PlayerTeam);
        var moves = battle.GetSide(player: true).Select(board.Find).OfType<BoardPieceSimulator>()
            .SelectMany(piece => PieceAnalysis.ComputePieceState(piece, board, king).AvailableMoves
                .Select(to => (Piece: piece, To: to, Worth: 2 * Worth(piece, to, board) + (piece.Source == selected ? 1 : 0)))).ToArray();
        if (moves.Length == 0) return null;
        // Of equal moves any will do, so that the child is not sent to and fro for ever.
        var best = moves.Max(one => one.Worth);
        var (mover, target, _) = Game.Random.Pick([.. moves.Where(move => move.Worth == best)]);
        return (mover.Source!, target);
    }

    /// <summary>What it takes and could take next, less what it may lose.</summary>
    private static int Worth(BoardPieceSimulator piece, Cell to, BoardSimulator board)
    {
        using var trial = board.Try(piece, to);
        var next = piece.ComputeMoves(board).Select(cell => Value(board.FindPrey(piece, cell))).DefaultIfEmpty().Max();
        var risk = PieceAnalysis.PieceIsUnderAttack(piece, board).Any() ? Value(piece) : 0;
        return 10 * (Value(trial.Prey) - risk) + next;
    }

    /// <summary>A crown and a friend are what one fights for.</summary>
    private static int Value(BoardPieceSimulator? piece) =>
        piece is null ? 0 : ChessUtils.GetPieceValue(piece) is > 0 and var value ? value : 100;

    /// <summary>A move in a fight, as long as all stand where they stood.</summary>
    private sealed record Advice(string Position, BoardPiece Piece, Cell To);
}
