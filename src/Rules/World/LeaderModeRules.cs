using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Play in the open world: the child's piece makes a move, then everybody who notices it takes a turn. Who is caught comes
/// back to where the move began, and a child who steps onto a board inside this one, such as a battle, plays there.
/// </summary>
public sealed class LeaderModeRules : BoardRuler
{
    /// <summary>How high a piece is tossed that finds no room where it lands, in units.</summary>
    private const float HeightOfToss = 1;

    [Inject] private PlayerPieceSystem players = null!;
    [Inject] private BoardPieceEnemySystem enemies = null!;
    [Inject(Optional = true)] private IRewardService? rewardService = null;
    [Inject(Optional = true)] private ICellVisibility? cellVisibility = null;

    private Board board = null!;
    private BoardPieceInteractorManager walks = null!;
    private BoardPiece? leader;

    /// <summary>How many seconds the others wait with their turns while something that the child found flies to its place.</summary>
    public double ItemTimeout { get; init; } = 5;

    public override async Task SetUp(BoardController session)
    {
        PlayerTurn = false;
        board = session.Board;
        board.Navigable = true;
        walks = new BoardPieceInteractorManager(board);
        var piece = TakeLeader(session.Switcher);
        session.Switcher.PieceSwitched += SelectPiece;
        // It may come back from a battle.
        Validate(piece.GameObject.WorldPosition);
        GiveTurn(piece);
        await Frame();
        RefreshMoveMarkers();
    }

    public override async Task Play(BoardController session)
    {
        if (!session.Moves.TryDequeue(out var point) || !PlayerTurn || leader is null) return;
        point = ChessUtils.Aim(leader, board, point);
        if (Cell.At(point) == leader.Cell) return;
        if (FindBarrier(leader, Cell.At(point)) is { } barrier)
        {
            leader.Animator?.LookAt(Cell.At(point).Centre);
            barrier.Refuse();
            return;
        }
        if (FindGoal(leader, point) is { } target) await Move(session, leader, target);
        else leader.Animator?.LookAt(Cell.At(point).Centre);
    }

    /// <summary>
    /// The move that ends nearest to a touch. One that only aims near never leads into a danger that the child knows, nor to where it doesn't see
    /// what waits there. There is none when everything near is dangerous.
    /// </summary>
    private Cell? FindGoal(BoardPiece piece, Vector2 point)
    {
        var moves = piece.ComputeMoves(board);
        if (moves.Contains(Cell.At(point))) return Cell.At(point);
        var safe = moves.Except(PieceAwareness.FindKnownDangers(board, piece, moves)).ToArray();
        return ChessUtils.FindNearest(safe.Where(cell => cellVisibility?.IsVisible(cell) != false), point) ?? ChessUtils.FindNearest(safe, point);
    }

    /// <summary>Shows the child anew where it can go, since another piece has opened a way in its turn.</summary>
    public void RefreshMoveMarkers()
    {
        if (PlayerTurn && leader.IfAlive() is { Selected: true } piece) SelectPiece(piece);
    }

    public override async Task SetDown(BoardController session)
    {
        session.Switcher.PieceSwitched -= SelectPiece;
        await Publish(new PlayEvent.SessionEnded());
        await Frame();
    }

    /// <summary>Puts the child's piece back on its feet, whatever became of it in the turn that failed.</summary>
    protected internal override void GiveTurnBack(BoardController session)
    {
        if (session.CurrentState == BoardController.State.SettingDown || leader.IfAlive() is not { } piece) return;
        Show(piece);
        piece.UpdatePositionFromCell();
        if (!board.ContainsPiece(piece)) board.AddPiece(piece);
        GiveTurn(piece);
    }

    /// <summary>The child may go on. By then everybody has a square of their own, whoever has moved them.</summary>
    private void GiveTurn(BoardPiece piece)
    {
        PieceCollision.ResolveOverlaps(board, piece);
        PlayerTurn = true;
        SelectPiece(piece);
    }

    /// <summary>The child's piece, on this board and on no other.</summary>
    private BoardPiece TakeLeader(BoardPieceSwitcher switcher)
    {
        if (switcher.CurrentPiece.IfAlive() is null)
        {
            var player = players.Player
                ?? throw new MissingReferenceException($"{this} found no piece of the child: one with a BoardPiecePlayer was expected.");
            switcher.SetCurrentPiece(player.BoardPiece, configure: true);
            if (player.ComesBackAs is { } kind) switcher.SwitchPiece(kind);
            player.ComesBackAs = null;
        }
        var piece = switcher.CurrentPiece!;
        foreach (var other in Game.Scenes.All<Board>().Where(other => other.PlayBoard != board && other.Pieces.Contains(piece)))
            other.RemovePiece(piece);
        if (!board.ContainsPiece(piece)) board.AddPiece(piece);
        piece.UpdateCellFromPosition();
        Show(piece);
        return piece;
    }

    /// <summary>Whatever has become of it, it is there again.</summary>
    private static void Show(BoardPiece piece) => (piece.IsTrapped, piece.GameObject.Active, piece.GameObject.Scale) = (false, true, Vector2.One);

    /// <summary>Something closed on a cell beside the piece. Towards cells further away the piece goes as near as it can.</summary>
    private IBarrier? FindBarrier(BoardPiece piece, Cell cell)
    {
        if ((cell - piece.Cell).Steps > 1 || ChessUtils.CanMove(piece, board, cell)) return null;
        return board.GetPieces(cell).Select(one => one.GameObject.Find<IBarrier>()).FirstOrDefault(barrier => barrier is { IsClosed: true });
    }

    private async Task Move(BoardController session, BoardPiece piece, Cell to)
    {
        var move = BoardMove.Of(piece, board, to);
        var undoable = new UndoableMove(move, walks);
        session.Switcher.AddMove(move);
        // A child who stops playing in the middle of a move comes back to where it began.
        Validate(move.From.Centre);
        PlayerTurn = false;
        _ = Publish(new PlayEvent.MoveStarted(piece, to));
        var next = board.GetContainer(to) is { Controller: not null } inside ? inside : board;
        var welcome = next != board && next.Ruler is { } host ? host.Run(() => host.Publish(new PlayEvent.BoardApproached())) : null;
        StartInteractivePieces(piece);

        await walks.WalkPiece(piece, move.From, to);
        // A piece that could not be taken still stands there, and has not reacted either. There is no room for two.
        if (piece is { IsTrapped: false } && piece.Cell == to && !piece.HasRoom(to)) await piece.KnockBack(move.From, HeightOfToss);
        // What it met has swallowed it, or has sent it back.
        if (piece.IsTrapped || piece.Cell == move.From)
        {
            session.Switcher.RemoveMove(move);
            await ComeOutOfTrap(undoable);
            return;
        }
        if (move.Prey.IfAlive() is { } taken) taken.GameObject.Active = false;
        // A cell can lead to another board by itself; then no piece here takes a turn any more.
        if (session.CurrentState != BoardController.State.Playing) return;
        if (next == board)
        {
            await LetOthersAct(session, undoable);
            return;
        }
        _ = Publish(new PlayEvent.PieceSelected(null));
        if (welcome is not null) await welcome.Completed();
        await EnterSubBoard(session, piece, next.Controller!);
    }

    private static async Task EnterSubBoard(BoardController session, BoardPiece piece, BoardController to)
    {
        session.SetDownPlaySession();
        // In a battle it plays on, and only changes into a fighter.
        if (to.Board.Ruler is not BattleRuler) await piece.Scale(to: 0, over: 0.25, Ease.BackIn);
        to.LaunchSession();
    }

    private async Task ComeOutOfTrap(UndoableMove undoable)
    {
        var move = undoable.Move;
        _ = Publish(new PlayEvent.MoveStarted(move.Piece, move.From));
        var isOut = undoable.ComeOutOfTrap();
        StartInteractivePieces(move.Piece);
        await isOut;
        await undoable.Undo();
        GiveTurn(move.Piece);
    }

    /// <summary>Things such as traps react as the piece sets off, and it does not wait for them.</summary>
    private void StartInteractivePieces(BoardPiece piece)
    {
        foreach (var other in PieceAwareness.GetAlerted(board, piece, interactive: true)) _ = other.Run(() => other.Behave(board));
    }

    /// <summary>All others take a turn, until one catches the child's piece.</summary>
    private async Task LetOthersAct(BoardController session, UndoableMove undoable)
    {
        var move = undoable.Move;
        var turns = new Stack<(BoardPiece Piece, Cell From)>();
        var patience = Game.Clock.Time + ItemTimeout;
        foreach (var enemy in PieceAwareness.GetAlerted(board, move.Piece, interactive: false))
        {
            if (!enemy.IsAwake || !enemy.CanBehave(board)) continue;
            if (rewardService is { IsPickingItem: true }) await Until(() => !rewardService.IsPickingItem || Game.Clock.Time >= patience);
            _ = Publish(new PlayEvent.MoveStarted(enemy));
            turns.Push((enemy, enemy.Cell));
            if ((await enemy.TakeTurn(board)).Any(step => step.To == move.Piece.Cell))
            {
                await PlayerEaten(undoable, turns);
                session.Moves.Clear();
                break;
            }
            _ = Publish(new PlayEvent.TurnEnded(enemy));
        }
        GiveTurn(move.Piece);
        enemies.RefreshEnemiesPositions();
        Validate(move.Piece.GameObject.WorldPosition);
        // By then creatures have seen where it has got to, and show what they threaten from there.
        await Frame();
        RefreshMoveMarkers();
    }

    /// <summary>
    /// Lets the child's piece, which was caught in the last of these turns, and its hunter go back to where they were. What the piece has
    /// just taken comes back too.
    /// </summary>
    private async Task PlayerEaten(UndoableMove undoable, Stack<(BoardPiece Piece, Cell From)> turns)
    {
        var move = undoable.Move;
        var piece = move.Piece;
        var (hunter, home) = turns.Pop();
        GetToKnow(hunter);
        if (hunter.GameObject.Find<ICustomCapture>() is { } customCapture)
        {
            await MakeRoom(turns, move.From);
            _ = Publish(new PlayEvent.MoveStarted(piece, move.From));
            await customCapture.Catch(piece, move.From);
            piece.Cell = move.From;
            piece.UpdatePositionFromCell();
            await Undo(undoable, turns);
            return;
        }
        _ = Publish(new PlayEvent.PlayerCaptured(piece));
        await Seconds(1);
        await hunter.Walk(home);
        await MakeRoom(turns, move.From);
        if (!board.ContainsPiece(piece)) board.AddPiece(piece);
        _ = Publish(new PlayEvent.PlayerRespawned(piece));
        await piece.PopUp(0.5);
        _ = Publish(new PlayEvent.PlayerReturning(piece));
        _ = Publish(new PlayEvent.MoveStarted(piece, move.From));
        await piece.Walk(move.From);
        await Undo(undoable, turns);
        await Seconds(0.5);
    }

    /// <summary>Makes the hunter known to the child, and with it all creatures of the same kind on that board.</summary>
    private void GetToKnow(BoardPiece hunter)
    {
        hunter.IsKnownToPlayer = true;
        foreach (var fellow in board.GetContainer(hunter)?.Pieces.Where(one => one.Kind == hunter.Kind) ?? []) fellow.IsKnownToPlayer = true;
    }

    /// <summary>Takes the move back: traps are again as they were, and whoever stands where a piece was taken makes room for it.</summary>
    private async Task Undo(UndoableMove undoable, Stack<(BoardPiece Piece, Cell From)> turns)
    {
        StartInteractivePieces(undoable.Move.Piece);
        if (undoable.Move.Prey is { } prey) await MakeRoom(turns, prey.Cell);
        await undoable.Undo();
    }

    /// <summary>Takes turns back, the last one first, until nobody stands on a cell to which another piece returns.</summary>
    private static async Task MakeRoom(Stack<(BoardPiece Piece, Cell From)> turns, Cell place)
    {
        while (turns.Any(turn => turn.Piece.Cell == place))
        {
            var (enemy, from) = turns.Pop();
            await enemy.Walk(from);
        }
    }

    private void SelectPiece(BoardPiece piece)
    {
        if (leader.IfAlive() is { } before) before.Selected = false;
        leader = piece;
        piece.Selected = true;
        _ = Publish(new PlayEvent.PieceSelected(piece));
    }

    private void Validate(Vector2 place)
    {
        if (players.Player is { } player) player.ValidatedPosition = place;
    }
}
