using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// A fight on a board of its own. The child and the other side, which begins, take turns until one side has lost or the child
/// leaves. Then the board is made ready for the next time, and play goes on where the child came from.
/// </summary>
[Stored("BattleRulerBase")]
public sealed class BattleRuler : BoardRuler, ISaveCallbackReceiver
{
    [Inject(Optional = true)] private IRewardService? rewardService = null;
    [Self] private BattleSubRuler subRuler = null!;

    private BattleField field = null!;
    private BattleEnding ending = null!;
    private BoardPieceInteractorManager walks = null!;
    private bool isWonNow;

    /// <summary>Where something still lies that the other side has left.</summary>
    [Stored("items")] private List<Vector2> leftItems = [];

    /// <summary>The child has just won. It is celebrated only now, but can't be taken away again.</summary>
    public event Action? BattleWon;

    /// <summary>After the end of the battle, before play goes on elsewhere: whether the child has won it this time.</summary>
    public event Action<bool>? BattleEnded;

    public BattleSettings Settings { get; init; } = new();

    public BattleMode BattleType { get; init; }

    /// <summary>The last battle of the game: its board is closed except while the child fights there.</summary>
    public bool IsFinalBattle { get; init; }

    /// <summary>Whether the child has ever won here. Then the board is a part of the world.</summary>
    [Stored("isWon")] public bool IsWon { get; private set; }

    [Parent] public Board BattleBoard { get; private set; } = null!;

    /// <summary>The piece with which the child is about to move.</summary>
    public BoardPiece? Selected { get; private set; }

    /// <summary>Whom the child took with its last move.</summary>
    public BoardPiece? LastPieceCaught { get; private set; }

    /// <summary>
    /// Whether the child got a gift from the piece that it caught. It belongs to the child at once, though it is only shown now.
    /// </summary>
    public bool HasGift { get; private set; }

    /// <summary>Where the child's own piece appears when the battle is won.</summary>
    public Vector2 LastPlayerPosition { get; set; }

    /// <summary>
    /// Whether the board is a part of the world while nobody fights there, since the battle is won or the last one of the game.
    /// </summary>
    public bool IsOpenToWorld => IsWon || IsFinalBattle;

    /// <summary>Whether the child fights here just now.</summary>
    public bool IsRunning => BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp or BoardController.State.Playing };

    /// <summary>The board from which the child came: the nearest one around this that has rules of its own.</summary>
    public Board World
    {
        get
        {
            var world = BattleBoard.Parent?.PlayBoard ?? BattleBoard;
            while (world is { Controller: null, Parent: { } around }) world = around.PlayBoard;
            return world;
        }
    }

    /// <summary>Ends the battle wherever it is. The child may try again.</summary>
    public void Leave()
    {
        if (BattleBoard.Controller is { CurrentState: not BoardController.State.SettingDown } controller) controller.ForceDownPlaySession();
    }

    /// <inheritdoc cref="BattleField.GetSide"/>
    public List<BoardPiece> GetSide(bool player) => field.GetSide(player);

    /// <summary>The pieces of the child that can move without danger for its king.</summary>
    public List<BoardPiece> FindMovers() => GetSide(player: true)
        .FindAll(piece => piece.ComputeMoves(BattleBoard).Exists(cell => !ExposesKing(piece, cell)));

    public void OnBeforeSave() => leftItems = [.. ending.Spoils.Select(cell => cell.Centre)];

    public void OnAfterLoad()
    {
        foreach (var place in leftItems) ending.DropItem(Cell.At(place));
        if (!IsOpenToWorld) return;
        field.Close();
        // A battle that was won is a part of the world's board. So a child that was saved on it begins there, in the world.
        foreach (var piece in BattleBoard.Pieces.ToArray()) piece.GameObject.Find<BoardPiecePlayer>()?.StartWhereItStands();
    }

    public override async Task SetUp(BoardController session)
    {
        PlayerTurn = isWonNow = false;
        walks = new BoardPieceInteractorManager(BattleBoard);
        subRuler.Init(this);
        BattleBoard.Composite = false;
        if (IsOpenToWorld) field.Reset();
        foreach (var pawn in BattleBoard.Pieces.Where(piece => piece.PieceName == "p"))
        {
            if ((pawn.Team == Settings.PlayerTeam ? Settings.BattleMovePawnUp : Settings.BattleMovePawnDown) is { } rule)
                pawn.AddMoveProvider(rule);
        }
        await Publish(new PlayEvent.BattleStarted());
        foreach (var piece in GetSide(player: true)) piece.GameObject.Active = true;
        await LetOthersAct();
    }

    public override async Task Play(BoardController session)
    {
        // A tap that comes too early waits for the child's turn.
        if (!PlayerTurn || !session.Moves.TryDequeue(out var point)) return;
        // Who touches the head of the chosen piece means that piece, not the cell behind it.
        if (Selected.IfAlive() is { } piece && !ChessUtils.IsOnHead(piece.Cell, point)
            && Cell.At(ChessUtils.Aim(piece, BattleBoard, point)) is var cell && ChessUtils.CanMove(piece, BattleBoard, cell))
        {
            PlayerTurn = false;
            Select(null);
            await Move(piece, cell);
            return;
        }
        var tapped = BattleBoard.GetPiece(Cell.At(point), type: BoardPieceType.Chess);
        if (tapped?.Team != Settings.PlayerTeam) tapped = ChessUtils.GetNearestChessPiece(BattleBoard, point, Settings.PlayerTeam);
        if (tapped is not null) Select(tapped);
    }

    public override async Task SetDown(BoardController session)
    {
        PlayerTurn = false;
        subRuler.StopRoutines();
        Select(null);
        if (!isWonNow) await Publish(new PlayEvent.BattleLost());
        // Whatever goes wrong from here on, the child gets back to where it came from.
        await Attempt(session, isWonNow ? ending.Win : ending.Lose);
        await Publish(new PlayEvent.SessionEnded());
        BattleEnded.Raise(isWonNow);
        World.Controller?.LaunchSession();
    }

    /// <summary>Everybody who still plays stands in the middle of a cell, and the child may move.</summary>
    protected internal override void GiveTurnBack(BoardController session)
    {
        if (session.CurrentState == BoardController.State.SettingDown) return;
        foreach (var piece in GetSide(player: true).Concat(GetSide(player: false)))
        {
            piece.GameObject.Active = true;
            piece.GameObject.Scale = Vector2.One;
            piece.UpdatePositionFromCell();
        }
        GiveTurn();
    }

    protected override void OnCreated()
    {
        field = new BattleField(BattleBoard, Settings.PlayerTeam);
        ending = new BattleEnding(this, field, rewardService);
        field.HidePlayer();
        OnAfterLoad();
    }

    private void GiveTurn()
    {
        PlayerTurn = true;
        _ = Publish(new PlayEvent.PlayerTurnStarted());
        // The child chooses, so that no touch moves a piece that it never meant. Where there is no choice, one touch is enough.
        if (FindMovers() is [var only]) Select(only);
    }

    private void Select(BoardPiece? piece)
    {
        if (Selected.IfAlive() is { } before) before.Selected = false;
        Selected = piece;
        if (piece is not null) piece.Selected = true;
        _ = Publish(new PlayEvent.PieceSelected(piece));
    }

    private async Task Move(BoardPiece piece, Cell to)
    {
        _ = Publish(new PlayEvent.MoveStarted(piece));
        if (ExposesKing(piece, to))
        {
            await ShowForbiddenMove(piece, to);
            GiveTurnAgain();
            return;
        }
        var undoable = new UndoableMove(BoardMove.Of(piece, BattleBoard, to), walks);
        // Things that toss a piece back ask there whence it came.
        var moves = BattleBoard.Controller!.Switcher;
        moves.AddMove(undoable.Move);
        LastPieceCaught = await walks.WalkPiece(piece, piece.Cell, to);
        moves.RemoveMove(undoable.Move);
        if (LastPieceCaught.IfAlive() is { } prey) prey.GameObject.Active = false;
        // Who has won needn't come out of a trap any more.
        if (subRuler.MatchIsOver(BattleBoard))
        {
            LastPlayerPosition = to.Centre;
            await Win();
            return;
        }
        if (piece.IsTrapped || piece.Cell == undoable.Move.From)
        {
            LastPieceCaught = null;
            await undoable.ComeOutOfTrap();
            await undoable.Undo();
            GiveTurnAgain();
            return;
        }
        LastPlayerPosition = piece.Cell.Centre;
        await LetOthersAct();
    }

    private async Task Win()
    {
        var isFirst = !IsWon;
        IsWon = isWonNow = true;
        // Together with the victory, so that no save holds only one of the two. Who fights here again does so for the fun of it.
        foreach (var prize in BattleBoard.GameObject.AllBelow<ICollectible>(includeInactive: true).Where(collectible => collectible.IsPrize && isFirst).ToArray())
            prize.Pick(BattleBoard);
        HasGift = LastPieceCaught is { IsFriend: true } && Settings.Gift is { } gift && rewardService?.Give(gift, GameObject) == true;
        ending.PromiseItems();
        BattleWon.Raise();
        await Publish(new PlayEvent.BattleWon());
        Leave();
    }

    /// <summary>The turn of the other side, and what it means for the child.</summary>
    private async Task LetOthersAct()
    {
        var pieces = GetSide(player: true);
        if (pieces.Find(IsKing) is { } king) king.Mood = Mood.Calm;
        await Publish(new PlayEvent.KingStateChanged(await subRuler.GetKingState(BattleBoard), ByEnemy: false));
        var move = await subRuler.TakeTurn(BattleBoard);
        foreach (var caught in pieces.Where(piece => piece.IsAlive && !BattleBoard.ContainsPiece(piece))) caught.GameObject.Active = false;
        if (move is not null) await Enter(move);
        await LookAtPlayer();
    }

    /// <summary>Lets things react on which the other side has stepped, such as a promotion square.</summary>
    private async Task Enter(BoardMove move)
    {
        if (BattleBoard.GetPiece(move.To, type: BoardPieceType.Interactive) is not { } thing) return;
        foreach (var interactor in thing.Interactors.ToArray())
            await interactor.React(move.Piece, one => one.OnEnter(move.Piece, BattleBoard));
    }

    /// <summary>Gives the turn to the child, or ends the battle if it can't go on.</summary>
    private async Task LookAtPlayer()
    {
        var board = new BoardSimulator(BattleBoard);
        var pieces = GetSide(player: true).Select(board.Find).OfType<BoardPieceSimulator>().ToArray();
        var king = board.GetKing(Settings.PlayerTeam);
        var state = king is null ? null : PieceAnalysis.ComputePieceState(king, board);
        await Publish(new PlayEvent.KingStateChanged(state, ByEnemy: true));
        if (pieces.Length > 0 && state?.State != KingState.CheckMate)
        {
            if (pieces.Any(piece => PieceAnalysis.ComputePieceState(piece, board, king).AvailableMoves.Count > 0))
            {
                GiveTurn();
                return;
            }
            await Publish(new PlayEvent.Stalemate((king ?? Game.Random.Pick(pieces)).Source!));
        }
        // A checkmate has been read by now.
        else if (pieces.Length == 0) await Seconds(1);
        Leave();
    }

    /// <summary>Whether the child's king could be taken after the move.</summary>
    private bool ExposesKing(BoardPiece piece, Cell to)
    {
        var board = new BoardSimulator(BattleBoard);
        return board.GetKing(Settings.PlayerTeam) is { } king && PieceAnalysis.PieceWillBeUnderAttack(board.Find(piece)!, to, board, king);
    }

    /// <summary>The piece goes there, the child sees who gives check, and everything is as it was.</summary>
    private async Task ShowForbiddenMove(BoardPiece piece, Cell to)
    {
        var from = piece.Cell;
        var prey = ChessUtils.FindPrey(piece, BattleBoard, to);
        if (prey is null) await piece.Walk(to);
        else await piece.Strike(prey);
        var board = new BoardSimulator(BattleBoard);
        var king = board.GetKing(Settings.PlayerTeam)!;
        piece.Mood = Mood.Angry;
        await Publish(new PlayEvent.KingStateChanged(PieceAnalysis.ComputePieceState(king, board), ByEnemy: false));
        await piece.Walk(from);
        piece.Mood = Mood.Calm;
        if (prey is not null) await prey.PopUp(0.5);
    }

    /// <summary>A move did not count, and the child makes another one.</summary>
    private void GiveTurnAgain()
    {
        var board = new BoardSimulator(BattleBoard);
        if (board.GetKing(Settings.PlayerTeam) is { } king) _ = Publish(new PlayEvent.KingStateRestored(PieceAnalysis.ComputePieceState(king, board)));
        GiveTurn();
    }

    private async Task Attempt(BoardController session, Func<Task> work)
    {
        try
        {
            if (await session.Run(work).Completed()) return;
            // When it was the whole session that was stopped, it ends here.
            await Frame();
            Game.Log.Error($"The end of {this} was stopped.");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"The end of {this}");
        }
    }

    private static bool IsKing(BoardPiece piece) => piece.PieceName == "k";
}
