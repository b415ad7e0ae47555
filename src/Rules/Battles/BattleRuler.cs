using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>
/// Rules of a battle on a separate board, in which the opponent moves first. Afterwards the player's piece goes to where the winning move
/// ended or, without a win, back to where it came from.
/// </summary>
[Stored("BattleRulerBase")]
public sealed class BattleRuler : BoardRuler, ISaveCallbackReceiver
{
    [Inject(Optional = true)] private IRewardService? rewardService = null;
    [Self] private BattleOpponent opponent = null!;

    private BattleField field = null!;
    private BattleEnding ending = null!;
    private BoardPieceInteractorManager walker = null!;
    private bool isWonNow;

    /// <summary>Positions of items that defeated enemies left and the player has not picked up yet.</summary>
    [Stored("items")] private List<Vector2> leftItems = [];

    /// <summary>Raised when the player has won, before the celebration. From now on, the win is final.</summary>
    public event Action? BattleWon;

    /// <summary>Raised after the battle, before play continues elsewhere. The value tells whether the player has won this time.</summary>
    public event Action<bool>? BattleEnded;

    public BattleSettings Settings { get; init; } = new();

    public BattleMode BattleType { get; init; }

    /// <summary>Marks the last battle of the game. Its board is part of the world except during the battle.</summary>
    public bool IsFinalBattle { get; init; }

    /// <summary>Whether the player has ever won this battle. The board is part of the world from then on.</summary>
    [Stored("isWon")] public bool IsWon { get; private set; }

    [Parent] public Board BattleBoard { get; private set; } = null!;

    /// <summary>The piece that the player is about to move.</summary>
    public BoardPiece? Selected { get; private set; }

    /// <summary>The piece that the player captured with the last move.</summary>
    public BoardPiece? LastPieceCaught { get; private set; }

    /// <summary>
    /// Whether the captured piece gave the player a gift. The player owns it already, though the animation is yet to come.
    /// </summary>
    public bool HasGift { get; private set; }

    /// <summary>World position where the player's piece appears after a win.</summary>
    public Vector2 LastPlayerPosition { get; set; }

    /// <summary>
    /// Whether the board is part of the world outside battles. True after the first win, and always for the last battle of the game.
    /// </summary>
    public bool IsOpenToWorld => IsWon || IsFinalBattle;

    /// <summary>Whether this battle is being set up or played.</summary>
    public bool IsRunning => BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp or BoardController.State.Playing };

    /// <summary>Whether the board is in use for a battle. After the last move it still is, until the pieces are back in their slots.</summary>
    public bool IsBoardInUse => BattleBoard.Controller is { Enabled: true, CurrentState: not BoardController.State.StandingBy };

    /// <summary>The board from which the player came: the nearest surrounding one with rules of its own.</summary>
    public Board World
    {
        get
        {
            var world = BattleBoard.Parent?.PlayBoard ?? BattleBoard;
            while (world is { Controller: null, Parent: { } around }) world = around.PlayBoard;
            return world;
        }
    }

    /// <summary>Ends the battle at once, unless it is ending already. The player can play it again.</summary>
    public void Leave()
    {
        if (BattleBoard.Controller is { CurrentState: not BoardController.State.SettingDown } controller) controller.ForceDownPlaySession();
    }

    /// <summary>Selects the piece that the player is about to move. Null removes the selection.</summary>
    public void SelectPiece(BoardPiece? piece)
    {
        if (Selected.IfAlive() is { } previous) previous.Selected = false;
        Selected = piece;
        if (piece is not null) piece.Selected = true;
        _ = Publish(new PlayEvent.PieceSelected(piece));
    }

    /// <inheritdoc cref="BattleField.GetSide"/>
    public List<BoardPiece> GetSide(bool player) => field.GetSide(player);

    /// <summary>Returns the player's pieces that can move without exposing their king.</summary>
    public List<BoardPiece> FindMovers() => GetSide(player: true)
        .FindAll(piece => piece.ComputeMoves(BattleBoard).Exists(cell => !ExposesKing(piece, cell)));

    public void OnBeforeSave() => leftItems = [.. ending.ItemCells.Select(cell => cell.Centre)];

    public void OnAfterLoad()
    {
        foreach (var position in leftItems) ending.DropItem(Cell.At(position));
        if (!IsOpenToWorld) return;
        field.MergeIntoWorld();
        // The board is part of the world now. If the player was saved on it, play starts in the world and not in the battle.
        foreach (var piece in BattleBoard.Pieces.ToArray()) piece.GameObject.Find<BoardPiecePlayer>()?.AddToCurrentBoard();
    }

    public override async Task SetUp(BoardController session)
    {
        PlayerTurn = isWonNow = false;
        walker = new BoardPieceInteractorManager(BattleBoard);
        BattleBoard.Composite = false;
        if (IsOpenToWorld) field.Reset();
        foreach (var pawn in BattleBoard.Pieces.Where(piece => piece.PieceName == "p"))
        {
            if ((pawn.Team == Settings.PlayerTeam ? Settings.BattleMovePawnUp : Settings.BattleMovePawnDown) is { } rule)
                pawn.AddMoveProvider(rule);
        }
        await Publish(new PlayEvent.BattleStarted());
        foreach (var piece in GetSide(player: true)) piece.GameObject.Active = true;
        await PlayOpponentTurn();
    }

    public override async Task Play(BoardController session)
    {
        // A tap that comes too early stays in the queue until the player's turn.
        if (!PlayerTurn || !session.Moves.TryDequeue(out var point)) return;
        var cell = Cell.At(ChessUtils.Aim(BattleBoard, point, Settings.PlayerTeam, Selected.IfAlive()));
        if (Selected.IfAlive() is { } piece && piece.Team == Settings.PlayerTeam && ChessUtils.CanMove(piece, BattleBoard, cell))
        {
            PlayerTurn = false;
            SelectPiece(null);
            await Move(piece, cell);
            return;
        }
        var tapped = BattleBoard.GetPiece(cell, type: ChessPieceType);
        if (tapped?.Team != Settings.PlayerTeam)
            tapped = ChessUtils.GetNearestChessPiece(BattleBoard, point, Settings.PlayerTeam, ChessPieceType);
        if (tapped is not null) SelectPiece(tapped);
    }

    public override async Task SetDown(BoardController session)
    {
        PlayerTurn = false;
        opponent.StopRoutines();
        SelectPiece(null);
        if (!isWonNow) await Publish(new PlayEvent.BattleLost());
        // Whatever fails from here on, the player must get back to the world.
        await RunEnding(session, isWonNow ? ending.Win : ending.Lose);
        await Publish(new PlayEvent.SessionEnded());
        BattleEnded.Raise(isWonNow);
        World.Controller?.LaunchSession();
    }

    /// <summary>After a failed turn: shows all remaining pieces in the middle of their cells and lets the player move.</summary>
    protected internal override void RestorePlayerTurn(BoardController session)
    {
        if (session.CurrentState == BoardController.State.SettingDown) return;
        foreach (var piece in GetSide(player: true).Concat(GetSide(player: false)))
        {
            piece.GameObject.Active = true;
            piece.GameObject.Scale = Vector2.One;
            piece.UpdatePositionFromCell();
        }
        StartPlayerTurn();
    }

    protected override void OnCreated()
    {
        field = new BattleField(this);
        ending = new BattleEnding(this, field, rewardService);
        field.HidePlayer();
        OnAfterLoad();
    }

    private void StartPlayerTurn()
    {
        PlayerTurn = true;
        _ = Publish(new PlayEvent.PlayerTurnStarted());
        // The player selects a piece first, so that no tap moves a piece by accident. If only one can move, one tap is enough.
        if (FindMovers() is [var only]) SelectPiece(only);
    }

    private async Task Move(BoardPiece piece, Cell to)
    {
        _ = Publish(new PlayEvent.MoveStarted(piece));
        if (ExposesKing(piece, to))
        {
            await ShowForbiddenMove(piece, to);
            RepeatPlayerTurn();
            return;
        }
        var undoable = new UndoableMove(BoardMove.Of(piece, BattleBoard, to), walker);
        // Traps that throw a piece back read from this list where it came from.
        var moves = BattleBoard.Controller!.Switcher;
        moves.AddMove(undoable.Move);
        LastPieceCaught = await walker.WalkPiece(piece, piece.Cell, to);
        moves.RemoveMove(undoable.Move);
        if (LastPieceCaught.IfAlive() is { } captured) captured.GameObject.Active = false;
        // Check this before traps: a winning move wins even if it ends in a trap.
        if (opponent.HasLost)
        {
            LastPlayerPosition = to.Centre;
            await Win();
            return;
        }
        if (piece.IsTrapped || piece.Cell == undoable.Move.From)
        {
            LastPieceCaught = null;
            await undoable.ReturnFromTrap();
            await undoable.Undo();
            RepeatPlayerTurn();
            return;
        }
        LastPlayerPosition = piece.Cell.Centre;
        await PlayOpponentTurn();
    }

    private async Task Win()
    {
        var isFirst = !IsWon;
        IsWon = isWonNow = true;
        // Give the prizes together with the win, so that no save contains only one of them. Later wins give no prize.
        foreach (var prize in BattleBoard.GameObject.AllBelow<ICollectible>(includeInactive: true)
            .Where(collectible => collectible.IsPrize && isFirst).ToArray())
            prize.Pick(BattleBoard);
        HasGift = LastPieceCaught is { IsFriend: true } && Settings.Gift is { } gift && rewardService?.Give(gift, GameObject) == true;
        ending.RecordItems();
        BattleWon.Raise();
        await opponent.EndMatch();
        Leave();
    }

    /// <summary>Plays the opponent's turn, then continues with the player's turn or ends the battle.</summary>
    private async Task PlayOpponentTurn()
    {
        var pieces = GetSide(player: true);
        if (pieces.Find(IsKing) is { } king) king.Mood = Mood.Calm;
        await Publish(new PlayEvent.KingStateChanged(await opponent.ComputeKingState(), ByEnemy: false));
        var move = await opponent.TakeTurn();
        foreach (var caught in pieces.Where(piece => piece.IsAlive && !BattleBoard.ContainsPiece(piece))) caught.GameObject.Active = false;
        if (move is not null) await NotifyInteractors(move);
        await StartPlayerTurnOrEnd();
    }

    /// <summary>Lets interactive objects react when the opponent stops on them, such as a promotion cell.</summary>
    private async Task NotifyInteractors(BoardMove move)
    {
        if (BattleBoard.GetPiece(move.To, type: InteractivePieceType) is not { } target) return;
        foreach (var interactor in target.Interactors.ToArray())
            await interactor.React(move.Piece, one => one.OnEnter(move.Piece, BattleBoard));
    }

    /// <summary>Starts the player's turn. Ends the battle instead if the player is checkmated, can't move or has no pieces left.</summary>
    private async Task StartPlayerTurnOrEnd()
    {
        var board = new BoardSimulator(BattleBoard);
        var pieces = GetSide(player: true).Select(board.Find).OfType<BoardPieceSimulator>().ToArray();
        var king = board.GetKing(Settings.PlayerTeam);
        var state = king is null ? null : PieceAnalysis.ComputePieceState(king, board);
        await PublishOwnKingState(state, byEnemy: true);
        if (pieces.Length > 0 && state?.State != KingState.CheckMate)
        {
            if (pieces.Any(piece => PieceAnalysis.ComputePieceState(piece, board, king).AvailableMoves.Count > 0))
            {
                StartPlayerTurn();
                return;
            }
            await Publish(new PlayEvent.Stalemate((king ?? Game.Random.Pick(pieces)).Source!));
        }
        // After a checkmate no pause is needed: its announcement has taken long enough.
        else if (pieces.Length == 0) await Seconds(1);
        Leave();
    }

    /// <summary>Tells the listeners whether the player's king is in check or checkmate, and logs it.</summary>
    private Task PublishOwnKingState(ChessPieceBattleState? king, bool byEnemy)
    {
        if (king is not null) Game.Log.Info($"KingIA_State : {(int)king.State}");
        return Publish(new PlayEvent.KingStateChanged(king, byEnemy));
    }

    /// <summary>Whether the move would leave the player's king under attack.</summary>
    private bool ExposesKing(BoardPiece piece, Cell to)
    {
        var board = new BoardSimulator(BattleBoard);
        return board.GetKing(Settings.PlayerTeam) is { } king && PieceAnalysis.PieceWillBeUnderAttack(board.Find(piece)!, to, board, king);
    }

    /// <summary>Plays a move that exposes the king, shows which piece gives check, and takes the move back.</summary>
    private async Task ShowForbiddenMove(BoardPiece piece, Cell to)
    {
        var from = piece.Cell;
        var captured = ChessUtils.FindPrey(piece, BattleBoard, to);
        if (captured is null) await piece.Walk(to);
        else await piece.Strike(captured);
        var board = new BoardSimulator(BattleBoard);
        var king = board.GetKing(Settings.PlayerTeam)!;
        piece.Mood = Mood.Angry;
        await PublishOwnKingState(PieceAnalysis.ComputePieceState(king, board), byEnemy: false);
        await piece.Walk(from);
        piece.Mood = Mood.Calm;
        if (captured is not null) await captured.PopUp(0.5);
    }

    /// <summary>Lets the player move again after a move that did not count.</summary>
    private void RepeatPlayerTurn()
    {
        var board = new BoardSimulator(BattleBoard);
        if (board.GetKing(Settings.PlayerTeam) is { } king) _ = Publish(new PlayEvent.KingStateRestored(PieceAnalysis.ComputePieceState(king, board)));
        StartPlayerTurn();
    }

    private async Task RunEnding(BoardController session, Func<Task> work)
    {
        try
        {
            if (await session.Run(work).Completed()) return;
            // Throws if the whole session was stopped. Only an ending that was stopped alone is an error.
            await Frame();
            Game.Log.Error($"Ending {this} was stopped. The player returns to the world.");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"Ending {this} failed, the player returns to the world");
        }
    }

    private static bool IsKing(BoardPiece piece) => piece.PieceName == "k";
}
