using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Rules of the open world: the player's piece moves, then every piece that notices it takes a turn. If the player's piece is captured, it
/// returns to where its move began. If it steps onto a separate board, such as a battle, play continues there.
/// </summary>
public sealed class LeaderModeRules : BoardRuler
{
    /// <summary>Height to which the player's piece is thrown if there is no room on its target cell, in units.</summary>
    private const float KnockBackHeight = 1;

    /// <summary>Width of the picture of a gate, in units. It is as high as two cells.</summary>
    private const float GateWidth = 1.3f;

    /// <summary>
    /// Maximum time for which the other pieces delay their turns while an item that the player found flies to its place, in seconds.
    /// </summary>
    private const double ItemTimeout = 5;

    [Inject] private PlayerPieceSystem players = null!;
    [Inject] private BoardPieceEnemySystem enemies = null!;
    [Inject(Optional = true)] private IRewardService? rewardService = null;
    [Inject(Optional = true)] private ICellVisibility? cellVisibility = null;
    [Inject(Optional = true)] private IGoalMarker? goalMarker = null;

    private Board board = null!;
    private BoardPieceInteractorManager walker = null!;
    private BoardPiece? playerPiece;

    /// <summary>The last move: the cell that was touched, the cell from which the piece moved, and the letter of the piece.</summary>
    private (Cell Touched, Cell From, string PieceName)? lastMove;

    public override async Task SetUp(BoardController session)
    {
        PlayerTurn = false;
        board = session.Board;
        board.Navigable = true;
        walker = new BoardPieceInteractorManager(board);
        var piece = GetPlayerPiece(session.Switcher);
        session.Switcher.PieceSwitched += SelectPiece;
        // After a battle, the piece may stand on a new cell.
        SetValidatedPosition(piece.GameObject.WorldPosition);
        StartPlayerTurn(piece);
        await Frame();
        await walker.SensePiece(piece);
        RefreshMoveMarkers();
    }

    public override async Task Play(BoardController session)
    {
        if (!session.Moves.TryDequeue(out var point) || !PlayerTurn || playerPiece is null) return;
        if (goalMarker?.FindStep(point) is { } step)
        {
            // The piece must stay. If it went as near as it can, the marker could lead it back.
            if (step == playerPiece.Cell && step != Cell.At(point)) playerPiece.Animator?.LookAt(Cell.At(point).Centre);
            point = step.Centre;
        }
        else point = FindTouchedExit(point)?.Centre ?? ChessUtils.Aim(board, point, playerPiece.Team, playerPiece);
        if (Cell.At(point) == playerPiece.Cell) return;
        if (FindBarrier(playerPiece, Cell.At(point)) is { } barrier)
        {
            playerPiece.Animator?.LookAt(Cell.At(point).Centre);
            barrier.Refuse();
            return;
        }
        if (FindTarget(playerPiece, point) is { } target)
        {
            lastMove = (Cell.At(point), playerPiece.Cell, playerPiece.PieceName);
            await Move(session, playerPiece, target);
        }
        else playerPiece.Animator?.LookAt(Cell.At(point).Centre);
    }

    /// <summary>
    /// Returns the target of a touch: the touched cell if the piece can go there, else the first step of a path to it. Without a path, returns
    /// the nearest reachable cell without a known danger, if possible a visible one. Null if the piece is the nearest already, or if only an
    /// exit is nearer: it would move back and forth.
    /// </summary>
    private Cell? FindTarget(BoardPiece piece, Vector2 point)
    {
        var moves = piece.ComputeMoves(board);
        if (moves.Contains(Cell.At(point))) return Cell.At(point);
        var exits = FindExits().ToArray();
        // Spikes and creatures change with each move, and the shortest path with them. Take another path than back over the last cell: repeated
        // taps would move the piece back and forth.
        var detours = FindDetours(piece.Cell, Cell.At(point));
        if (lastMove is var (touched, last, kind) && (touched, kind) == (Cell.At(point), piece.PieceName)) detours = [.. detours, last];
        if (FindFirstStep(piece, Cell.At(point), [.. detours, .. exits]) is { } step) return step;
        var safe = moves.Except(detours).Except(PieceAwareness.FindKnownDangers(board, piece, moves)).ToArray();
        var target = FindNearest([piece.Cell, .. safe]);
        if (target is { } cell && exits.Contains(cell)) target = FindNearest([piece.Cell, .. safe.Except(exits)]);
        return target == piece.Cell ? null : target;

        Cell? FindNearest(Cell[] cells) =>
            ChessUtils.FindNearest(cells.Where(cell => cellVisibility?.IsVisible(cell) != false), point) ?? ChessUtils.FindNearest(cells, point);
    }

    /// <summary>
    /// Returns the first step of a shortest path to a cell, over visible cells without a known danger and not over <paramref name="excluded"/>;
    /// null if there is none. The nearest cell would not do, because a path around a corner, or to a cell beside a knight, first leads away.
    /// </summary>
    private Cell? FindFirstStep(BoardPiece piece, Cell goal, HashSet<Cell> excluded)
    {
        var scout = new BoardPieceSimulator(piece);
        IBoard surroundings = new BoardWithoutPiece(board, piece.Cell);
        // Saves a search of the whole world after a tap on water or trees.
        if (!surroundings.CanStandOn(goal)) return null;
        var firstSteps = new Dictionary<Cell, Cell> { [piece.Cell] = piece.Cell };
        var open = new Queue<Cell>([piece.Cell]);
        while (open.TryDequeue(out var from))
        {
            scout.Cell = from;
            // Only the first step must be safe for a piece that avoids attacked cells: the enemies may move before the next one.
            var moves = from == piece.Cell ? piece.ComputeMoves(board) : scout.ComputeMoves(surroundings, depth: 1);
            var dangers = PieceAwareness.FindKnownDangers(board, piece, moves);
            // Of several shortest paths, take the one that looks straight.
            foreach (var to in moves.Where(to => to == goal || !excluded.Contains(to) && !dangers.Contains(to) && cellVisibility?.IsVisible(to) != false)
                .OrderBy(to => Vector2.DistanceSquared(to.Centre, goal.Centre)))
            {
                if (!firstSteps.TryAdd(to, from == piece.Cell ? to : firstSteps[from])) continue;
                if (to == goal) return firstSteps[to];
                if (!surroundings.IsOnSeparateBoard(to)) open.Enqueue(to);
            }
        }
        return null;
    }

    /// <summary>
    /// Returns the cells of all boards that are not on the way from one board to another; none if both cells are on the same board. A piece
    /// that can't get ahead would run back to a former board if a cell there is nearer.
    /// </summary>
    private Cell[] FindDetours(Cell from, Cell goal)
    {
        // The sub-boards of a world are in walking order.
        var parts = board.SubBoards.Select(part => part.SelfAndSubBoards.SelectMany(one => one.Navigation).ToHashSet()).ToArray();
        var (start, end) = (Array.FindIndex(parts, part => part.Contains(from)), Array.FindIndex(parts, part => part.Contains(goal)));
        if (start < 0 || end < 0 || start == end) return [];
        return [.. parts.Where((_, index) => index < Math.Min(start, end) || index > Math.Max(start, end)).SelectMany(part => part)];
    }

    /// <summary>Returns the exit whose gate was touched above or beside its cell, where no other cell is; null if there is none.</summary>
    private Cell? FindTouchedExit(Vector2 point) => board.ContainsCell(Cell.At(point), includeSubBoards: true)
        ? null
        : FindExits().Select(cell => (Cell?)cell).FirstOrDefault(cell => MathF.Abs(point.X - cell!.Value.Centre.X) < GateWidth / 2
            && point.Y - cell.Value.Corner.Y is >= 0 and < 2 * Units.CellDepth);

    private IEnumerable<Cell> FindExits() =>
        board.GetPieces().Where(piece => piece.Interactors.Any(interactor => interactor.IsExit)).Select(piece => piece.Cell);

    /// <summary>Updates the move markers of the player's piece. Call it when another piece has opened a path during its own turn.</summary>
    public void RefreshMoveMarkers()
    {
        if (PlayerTurn && playerPiece.IfAlive() is { Selected: true } piece) SelectPiece(piece);
    }

    public override async Task SetDown(BoardController session)
    {
        session.Switcher.PieceSwitched -= SelectPiece;
        await Publish(new PlayEvent.SessionEnded());
        await Frame();
    }

    /// <summary>Restores the player's piece after a failed turn, whatever state the turn left it in.</summary>
    protected internal override void RestorePlayerTurn(BoardController session)
    {
        if (session.CurrentState == BoardController.State.SettingDown || playerPiece.IfAlive() is not { } piece) return;
        ResetState(piece);
        piece.UpdatePositionFromCell();
        if (!board.ContainsPiece(piece)) board.AddPiece(piece);
        StartPlayerTurn(piece);
    }

    /// <summary>Starts the player's turn. First makes sure that no two pieces share a cell, whichever code has moved them.</summary>
    private void StartPlayerTurn(BoardPiece piece)
    {
        PieceCollision.ResolveOverlaps(board, piece);
        PlayerTurn = true;
        SelectPiece(piece);
    }

    /// <summary>Returns the player's piece, after adding it to this board and removing it from all others.</summary>
    private BoardPiece GetPlayerPiece(BoardPieceSwitcher switcher)
    {
        if (switcher.CurrentPiece.IfAlive() is null)
        {
            var player = players.Player
                ?? throw new MissingReferenceException($"{this} found no piece of the player: the scene has no BoardPiecePlayer.");
            switcher.SetCurrentPiece(player.BoardPiece, configure: true);
            if (player.PieceToRestore is { } kind) switcher.SwitchPiece(kind);
            player.PieceToRestore = null;
        }
        var piece = switcher.CurrentPiece!;
        foreach (var other in Game.Scenes.All<Board>().Where(other => other.PlayBoard != board && other.Pieces.Contains(piece)))
            other.RemovePiece(piece);
        if (!board.ContainsPiece(piece)) board.AddPiece(piece);
        piece.UpdateCellFromPosition();
        ResetState(piece);
        return piece;
    }

    /// <summary>Resets what a trap or an interrupted animation may have changed, so that the piece is visible again.</summary>
    private static void ResetState(BoardPiece piece) =>
        (piece.IsTrapped, piece.GameObject.Active, piece.GameObject.Scale) = (false, true, Vector2.One);

    /// <summary>Finds a closed barrier on a cell next to the piece. Further away none counts: the piece moves as near as it can.</summary>
    private IBarrier? FindBarrier(BoardPiece piece, Cell cell)
    {
        if ((cell - piece.Cell).Steps > 1 || ChessUtils.CanMove(piece, board, cell)) return null;
        return board.GetPieces(cell).Select(one => one.GameObject.Find<IBarrier>()).FirstOrDefault(barrier => barrier is { IsClosed: true });
    }

    private async Task Move(BoardController session, BoardPiece piece, Cell to)
    {
        var move = BoardMove.Of(piece, board, to);
        var undoable = new UndoableMove(move, walker);
        session.Switcher.AddMove(move);
        // If the player quits in the middle of the move, the game resumes where the move began.
        SetValidatedPosition(move.From.Centre);
        PlayerTurn = false;
        _ = Publish(new PlayEvent.MoveStarted(piece, to));
        var next = board.GetContainer(to) is { Controller: not null } inside ? inside : board;
        var announcement = next != board && next.Ruler is { } ruler
            ? ruler.Run(() => ruler.Publish(new PlayEvent.BoardApproached()))
            : null;
        StartInteractivePieces(piece);

        await walker.WalkPiece(piece, move.From, to);
        // A piece that can't be captured may still be on the cell, without having sent the player's piece back. There is no room for two.
        if (piece is { IsTrapped: false } && piece.Cell == to && !piece.HasRoom(to)) await piece.KnockBack(move.From, KnockBackHeight);
        // The piece was trapped or sent back, so the move does not count.
        if (piece.IsTrapped || piece.Cell == move.From)
        {
            session.Switcher.RemoveMove(move);
            if (announcement is not null) _ = next.Ruler!.Publish(new PlayEvent.BoardApproachCancelled());
            await ReturnFromTrap(undoable);
            return;
        }
        if (move.Prey.IfAlive() is { } captured) captured.GameObject.Active = false;
        // The cell may have switched play to another board. Then no piece here takes a turn any more.
        if (session.CurrentState != BoardController.State.Playing) return;
        if (next == board)
        {
            await RunOtherTurns(session, undoable);
            return;
        }
        _ = Publish(new PlayEvent.PieceSelected(null));
        if (announcement is not null) await announcement.Completed();
        await EnterSubBoard(session, piece, next.Controller!);
    }

    private static async Task EnterSubBoard(BoardController session, BoardPiece piece, BoardController to)
    {
        session.SetDownPlaySession();
        // Don't hide the piece for a battle: the opening animation turns it into one of the battle pieces, or hides it.
        if (to.Board.Ruler is not BattleRuler) await piece.Scale(to: 0, over: 0.25, Ease.BackIn);
        to.LaunchSession();
    }

    private async Task ReturnFromTrap(UndoableMove undoable)
    {
        var move = undoable.Move;
        _ = Publish(new PlayEvent.MoveStarted(move.Piece, move.From));
        var returned = undoable.ReturnFromTrap();
        StartInteractivePieces(move.Piece);
        await returned;
        await undoable.Undo();
        StartPlayerTurn(move.Piece);
    }

    /// <summary>
    /// Lets interactive pieces such as traps react when the player's piece starts to move. The move does not wait for them.
    /// </summary>
    private void StartInteractivePieces(BoardPiece piece)
    {
        foreach (var other in PieceAwareness.GetAlerted(board, piece).Where(other => other.Type == InteractivePieceType))
            _ = other.Run(() => other.Behave(board));
    }

    /// <summary>Lets the other pieces take their turns, until one of them captures the player's piece.</summary>
    private async Task RunOtherTurns(BoardController session, UndoableMove undoable)
    {
        var move = undoable.Move;
        var turns = new Stack<(BoardPiece Piece, Cell From)>();
        var deadline = Game.Clock.Time + ItemTimeout;
        foreach (var enemy in PieceAwareness.GetAlerted(board, move.Piece).Where(enemy => enemy.Type != InteractivePieceType))
        {
            if (!enemy.IsAwake || !enemy.CanBehave(board)) continue;
            if (rewardService is { IsPickingItem: true }) await Until(() => !rewardService.IsPickingItem || Game.Clock.Time >= deadline);
            _ = Publish(new PlayEvent.MoveStarted(enemy));
            turns.Push((enemy, enemy.Cell));
            if ((await enemy.TakeTurn(board)).Any(step => step.To == move.Piece.Cell))
            {
                await HandlePlayerCapture(undoable, turns);
                session.Moves.Clear();
                break;
            }
            _ = Publish(new PlayEvent.TurnEnded(enemy));
        }
        StartPlayerTurn(move.Piece);
        enemies.RefreshEnemiesPositions();
        SetValidatedPosition(move.Piece.GameObject.WorldPosition);
        // Wait until the other pieces have seen the new position and updated which threatened cells they show.
        await Frame();
        RefreshMoveMarkers();
    }

    /// <summary>
    /// Plays the capture of the player's piece by the piece that moved last in <paramref name="turns"/>. Then both pieces return to their
    /// cells, and the player's move is undone with any capture that it made.
    /// </summary>
    private async Task HandlePlayerCapture(UndoableMove undoable, Stack<(BoardPiece Piece, Cell From)> turns)
    {
        var move = undoable.Move;
        var piece = move.Piece;
        var (attacker, attackerStart) = turns.Pop();
        MarkAsKnown(attacker);
        if (attacker.GameObject.Find<ICustomCapture>() is { } customCapture)
        {
            await ClearCell(turns, move.From);
            _ = Publish(new PlayEvent.MoveStarted(piece, move.From));
            await customCapture.Catch(piece, move.From);
            piece.Cell = move.From;
            piece.UpdatePositionFromCell();
            await Undo(undoable, turns);
            return;
        }
        _ = Publish(new PlayEvent.PlayerCaptured(piece));
        await Seconds(1);
        await attacker.Walk(attackerStart);
        await ClearCell(turns, move.From);
        if (!board.ContainsPiece(piece)) board.AddPiece(piece);
        _ = Publish(new PlayEvent.PlayerRespawned(piece));
        await piece.PopUp(0.5);
        _ = Publish(new PlayEvent.PlayerReturning(piece));
        _ = Publish(new PlayEvent.MoveStarted(piece, move.From));
        await piece.Walk(move.From);
        await Undo(undoable, turns);
        await Seconds(0.5);
    }

    /// <summary>Marks the attacker as known to the player, with all pieces of its kind on the same board.</summary>
    private void MarkAsKnown(BoardPiece attacker)
    {
        attacker.IsKnownToPlayer = true;
        foreach (var piece in board.GetContainer(attacker)?.Pieces.Where(one => one.Kind == attacker.Kind) ?? [])
            piece.IsKnownToPlayer = true;
    }

    /// <summary>Undoes the move. Traps switch back, and a piece that stands where another was captured makes room for it.</summary>
    private async Task Undo(UndoableMove undoable, Stack<(BoardPiece Piece, Cell From)> turns)
    {
        StartInteractivePieces(undoable.Move.Piece);
        if (undoable.Move.Prey is { } captured) await ClearCell(turns, captured.Cell);
        await undoable.Undo();
    }

    /// <summary>Undoes turns, the last one first, until no piece stands on a cell to which another one returns.</summary>
    private static async Task ClearCell(Stack<(BoardPiece Piece, Cell From)> turns, Cell cell)
    {
        while (turns.Any(turn => turn.Piece.Cell == cell))
        {
            var (enemy, from) = turns.Pop();
            await enemy.Walk(from);
        }
    }

    private void SelectPiece(BoardPiece piece)
    {
        if (playerPiece.IfAlive() is { } previous) previous.Selected = false;
        playerPiece = piece;
        piece.Selected = true;
        _ = Publish(new PlayEvent.PieceSelected(piece));
    }

    private void SetValidatedPosition(Vector2 position)
    {
        if (players.Player is { } player) player.ValidatedPosition = position;
    }
}
