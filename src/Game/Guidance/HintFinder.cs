using System.Numerics;

namespace Pawnhollow;

/// <summary>Finds the next useful touch for the player: a cell, one of its pieces, or a piece in the piece bar.</summary>
public sealed class HintFinder : Component
{
    /// <summary>
    /// How often a move is recommended on a board while there is another path to the same goal. Creatures and traps change with each move, and
    /// could otherwise make the hints lead to and fro forever.
    /// </summary>
    private const int MaxRepeats = 2;

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;
    [Inject(Optional = true)] private readonly BoardPieceItemSystem? items = null;
    [Inject(Optional = true)] private readonly ChessPieceMenuView? bar = null;
    [Inject(Optional = true)] private readonly ICellVisibility? cellVisibility = null;

    private BattleRuler[] battles = [];
    private BoardTradingSpot[] spots = [];
    private IObjective[] objectives = [];
    private StoryGate[] gates = [];
    private InteractorLaunchBattle[] challenges = [];
    private Advice? advice;

    /// <summary>How often the player has followed each hint since the piece reached the board.</summary>
    private readonly Dictionary<(Cell From, Cell To), int> followed = [];

    /// <summary>The last recommended move, the cell to touch for it, and the player's moves on that board, to see whether it was followed.</summary>
    private ((Cell From, Cell To) Move, Cell Touch, IReadOnlyList<BoardMove> Moves)? lastHint;

    public bool IsInBattle => Array.Exists(battles, battle => battle.IsRunning);

    /// <summary>
    /// The piece that the battle is about, or null until all pieces have arrived: the prize, a friend to capture, the promotion cell if the
    /// player has a pawn, or the enemy king. Without any of these, all enemies must be captured, so it returns the first one.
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

    /// <summary>Whether the player is on a board outside a battle and has the turn.</summary>
    public bool IsExploring => StateKey is not null;

    /// <summary>
    /// Key for caching paths: while it stays the same, <see cref="FindPath"/> returns the same path. Null if it is not the player's turn.
    /// </summary>
    public (Cell Cell, string PieceName, int Friends, int OpenGates)? StateKey => FindWalk() is var (player, _, _)
        ? (player.Cell, player.PieceName, bar?.ChessPieceViews.Count(view => view.Visible) ?? 0, gates.Count(gate => gate.IsOpen))
        : null;

    /// <summary>World position of the next touch. Null if it is not the player's turn or there is nothing to recommend.</summary>
    public Vector2? FindNextTouch()
    {
        if (Array.Find(battles, battle => battle.IsRunning) is { } battle) return battle.PlayerTurn ? FindInBattle(battle) : null;
        if (FindHint() is not var (path, touch) || players.Player?.BoardPiece is not { } player) return null;
        return path.PieceName == player.PieceName ? TutoHand.PlaceOn(touch, player.Cell) : FindSlot(path.PieceName)?.Face;
    }

    /// <summary>
    /// The next cell to touch, or the cell of the player's piece if it must change into another one first. Null in a battle, too.
    /// </summary>
    public Cell? FindNextCell() => FindHint()?.Touch;

    /// <summary>The cells where the piece stands after each recommended touch. Empty in a battle.</summary>
    public IReadOnlyList<Cell> FindPath() => FindHint()?.Path.Stops ?? [];

    protected override void OnStarted()
    {
        battles = [.. GameObject.Scene.All<BattleRuler>(includeInactive: true)];
        spots = [.. GameObject.Scene.All<BoardTradingSpot>(includeInactive: true)];
        objectives = [.. GameObject.Scene.All<IObjective>(includeInactive: true)];
        gates = [.. GameObject.Scene.All<StoryGate>(includeInactive: true)];
        challenges = [.. GameObject.Scene.All<InteractorLaunchBattle>(includeInactive: true)];
        if (sequence is not null) sequence.Changed += _ => followed.Clear();
    }

    /// <summary>The player's piece with its board, or null if it is not its turn outside a battle.</summary>
    private (BoardPiece Player, Board Board, BoardController Session)? FindWalk()
    {
        if (IsInBattle) return null;
        if (players.Player?.BoardPiece is not { Selected: true } player) return null;
        // The piece has just entered another board, which is not the current one yet.
        if (sequence?.CurrentCells.Contains(player.Cell) == false) return null;
        if (player.GameObject.FindAbove<Board>()?.PlayBoard is not { Controller: { } session } board) return null;
        var isTurn = session is { CurrentState: BoardController.State.Playing, Moves.Count: 0 }
            && board.Ruler is { PlayerTurn: true };
        return isTurn ? (player, board, session) : null;
    }

    /// <summary>Finds the recommended path outside a battle, and the cell to touch first.</summary>
    private (HintPath Path, Cell Touch)? FindHint()
    {
        if (FindWalk() is not var (player, board, session)) return null;
        // Count the last hint only if the player has followed it. Otherwise, the good ways would soon be used up.
        if (lastHint is var (move, touch, moves) && move.From != player.Cell && moves is [.., var last] && last.To == touch)
            followed[move] = followed.GetValueOrDefault(move) + 1;
        lastHint = null;
        var usedUp = followed.Where(hint => hint.Key.From == player.Cell && hint.Value >= MaxRepeats).Select(hint => hint.Key.To).ToArray();
        Func<Cell, bool>[] firstTouches = usedUp.Length > 0 ? [to => !usedUp.Contains(to), _ => true] : [_ => true];
        if (SearchPath(player, board, session, firstTouches) is not { } path) return null;
        if (path.PieceName != player.PieceName) return (path, player.Cell);
        var target = FindVisible(path.First, player, board);
        lastHint = ((player.Cell, path.First), target, session.Switcher.PlayerMoves);
        return (path, target);
    }

    /// <summary>
    /// Finds a path to the best goal: the next board or an open battle, then friends, attackers, affordable doors, items, battles that can
    /// be repeated, and at last any safe cell. If several conditions for the first touch are given, each one is used only if no path to the
    /// same goal fulfils those before it.
    /// </summary>
    private HintPath? SearchPath(BoardPiece player, Board board, BoardController session, params Func<Cell, bool>[] firstTouches)
    {
        // Recommend nothing while the player waits beside the last gate of a chapter. The other cells beside it are objectives, too.
        if (sequence is { NextCells.Count: 0 } && Array.Exists(objectives, end => end.IsObjective(player.Cell))) return null;
        PathFinder[] finders = [.. firstTouches
            .Select(isFirstTouch => new PathFinder(player, board.Root, cell => sequence?.CurrentCells.Contains(cell) != false, isFirstTouch))];
        BoardPieceConfig[] friends = [.. (session.Switcher.Config?.Pieces ?? []).Where(piece => bar?.Owns(piece.PieceName) == true)];
        Func<Cell, bool>[] goals =
        [
            LeadsForward,
            CellsOnBoard(finders[0].Friends).Contains,
            CellsOnBoard(finders[0].Attackers).Contains,
            CellsOnBoard(spots.Where(spot => spot.Trader is BoardDoor && spot.Trader.CanTrade()).Select(spot => spot.BoardPiece)).Contains,
            CellsOnBoard(items?.PieceItems.Select(item => item.BoardPiece) ?? []).Contains,
            CellsOnBoard(challenges.Select(challenge => challenge.BoardPiece)).Contains,
            // Creatures that change places may have cut off all goals, and any step can bring them back. On the last board, the player may have
            // reached everything, so that a step would lead nowhere.
            _ => sequence is not { NextCells.Count: 0 },
        ];
        // For each goal, first search with the current piece; suggest another piece only if there is no path.
        return goals.SelectMany(goal => finders.Select(paths => paths.Find(goal) ?? paths.Find(goal, friends)))
            .FirstOrDefault(hintPath => hintPath is not null);
    }

    /// <summary>Returns the target of a move, or the nearest visible one if a narrow window hides it.</summary>
    private Cell FindVisible(Cell target, BoardPiece player, Board board)
    {
        if (CanTouch(target)) return target;
        var moves = player.ComputeMoves(board);
        var visible = moves.Except(PieceAwareness.FindKnownDangers(board, player, moves)).Where(CanTouch);
        return ChessUtils.FindNearest(visible, target.Centre) ?? target;
    }

    private bool CanTouch(Cell cell) => cellVisibility?.IsVisible(cell) != false;

    /// <summary>The slot of a piece in the piece bar, or null if the player does not own it.</summary>
    private ChessPieceView? FindSlot(string piece) => bar?.GetChessPieceView(piece) is { Visible: true } slot ? slot : null;

    /// <summary>Whether the cell leads to the next board, is an objective, or belongs to a battle that has not been won yet.</summary>
    private bool LeadsForward(Cell cell) => sequence?.IsEntryOfNextBoard(cell) == true || Array.Exists(objectives, end => end.IsObjective(cell))
        || Array.Exists(battles, battle => !battle.IsOpenToWorld && battle.BattleBoard.Navigation.Contains(cell));

    /// <summary>The cells of the pieces that are on the current board.</summary>
    private HashSet<Cell> CellsOnBoard(IEnumerable<BoardPiece?> pieces) =>
        [.. pieces.OfType<BoardPiece>().Select(piece => piece.Cell).Where(cell => sequence?.CurrentCells.Contains(cell) != false)];

    /// <summary>The promotion cell for the player's pawns, or null.</summary>
    private static BoardPiece? FindPromotion(BattleRuler battle) => battle.BattleBoard.Pieces
        .FirstOrDefault(piece => piece.GameObject.Find<InteractorPromotion>() is { } place && place.AllowedTeam == battle.Settings.PlayerTeam);

    /// <summary>
    /// The piece with the best move or, once it is selected, its target. Cached until a piece moves or the player selects another one.
    /// </summary>
    private Vector2? FindInBattle(BattleRuler battle)
    {
        var selected = battle.Selected.IfAlive();
        var position = string.Join(' ', battle.GetSide(player: true).Concat(battle.GetSide(player: false)).Select(piece => piece.Cell));
        if (advice is null || advice.Position != position || selected is not null && selected != advice.Piece)
            advice = FindMove(battle, selected) is var (piece, to) ? new Advice(position, piece, to) : null;
        if (advice is null) return null;
        return advice.Piece == selected ? TutoHand.PlaceOn(advice.To, selected.Cell) : advice.Piece.Cell.Centre;
    }

    private (BoardPiece Piece, Cell To)? FindMove(BattleRuler battle, BoardPiece? selected)
    {
        var board = new BoardSimulator(battle.BattleBoard);
        var king = board.GetKing(battle.Settings.PlayerTeam);
        var moves = battle.GetSide(player: true).Select(board.Find).OfType<BoardPieceSimulator>()
            .SelectMany(piece => PieceAnalysis.ComputePieceState(piece, board, king).AvailableMoves
                .Select(to => (Piece: piece, To: to, Worth: 2 * Worth(piece, to, board) + (piece.Source == selected ? 1 : 0)))).ToArray();
        if (moves.Length == 0) return null;
        // Choose among equal moves at random. A fixed choice could send the player back and forth forever.
        var best = moves.Max(one => one.Worth);
        var (mover, target, _) = Game.Random.Pick([.. moves.Where(move => move.Worth == best)]);
        return (mover.Source!, target);
    }

    /// <summary>
    /// Value of a move: the captured piece, minus the moved piece if it can then be captured, plus a little for the best next capture.
    /// </summary>
    private static int Worth(BoardPieceSimulator piece, Cell to, BoardSimulator board)
    {
        using var trial = board.Try(piece, to);
        var next = piece.ComputeMoves(board).Select(cell => Value(board.FindPrey(piece, cell))).DefaultIfEmpty().Max();
        var risk = PieceAnalysis.PieceIsUnderAttack(piece, board).Any() ? Value(piece) : 0;
        return 10 * (Value(trial.Prey) - risk) + next;
    }

    /// <summary>Prizes and friends have no chess value, but they are the aim of the battle.</summary>
    private static int Value(BoardPieceSimulator? piece) =>
        piece is null ? 0 : ChessUtils.GetPieceValue(piece) is > 0 and var value ? value : 100;

    /// <summary>A recommended move, valid while the position is the same.</summary>
    private sealed record Advice(string Position, BoardPiece Piece, Cell To);
}
