namespace Pawnhollow.Rules;

/// <summary>
/// Plays chess against the player. While it thinks, views highlight its pieces; then it plays the best move. A single friend, such as the
/// rabbit, follows its own behaviour instead. The player wins by capturing the king, a prize such as the crown, or all pieces.
/// Subclasses can play by other rules.
/// </summary>
public class BattleOpponent : Component
{
    /// <summary>The result of a search that threw an exception. It does not tell whether the opponent can move.</summary>
    private static readonly OpponentMoveResult Failed = new(null, null);

    [Self] private readonly BattleRuler battle = null!;

    private OpponentMoveResult searchResult = Failed;
    private ChessSortedListRandomizer? randomizer;

    /// <summary>Makes <paramref name="randomSize"/> of every <paramref name="listSize"/> moves random.</summary>
    public void SetRandomMoveProportion(int listSize, int randomSize) =>
        randomizer = new ChessSortedListRandomizer(Game.Random, listSize, randomSize);

    /// <summary>Whether the player has won by the last move.</summary>
    public virtual bool HasLost =>
        battle.GetSide(player: false).Count == 0 || battle.LastPieceCaught is { } caught && caught.Team != battle.Settings.PlayerTeam
            && (caught.PieceName == "k" || caught.GameObject.Find<ICollectible>() is { IsPrize: true });

    /// <summary>Searches for the next move, and returns the state of the opponent's king; null if it has no king.</summary>
    public virtual async Task<ChessPieceBattleState?> ComputeKingState()
    {
        searchResult = await Search();
        var state = searchResult.King?.State ?? KingState.Safe;
        // -1: no move was found, though the opponent is not in check.
        Game.Log.Info($"KingIA_State : {(state == KingState.Safe && searchResult.Move is null ? "-1" : $"{(int)state}")}");
        return searchResult.King;
    }

    /// <summary>
    /// Plays the move that <see cref="ComputeKingState"/> has found. Returns it; null if there was none, or if nothing on its target cell has
    /// to react to it.
    /// </summary>
    public virtual async Task<BoardMove?> TakeTurn()
    {
        var pieces = battle.GetSide(player: false);
        if (pieces is [{ IsFriend: true, Behaviors.SubBehaviors.Count: > 0 } friend])
        {
            Game.Log.Info("IA Rabbit");
            await friend.TakeTurn(battle.BattleBoard);
            friend.Mood = Mood.Calm;
            return null;
        }
        Game.Log.Info("IA Classic");
        var result = searchResult;
        if (ReferenceEquals(result, Failed)) return null;
        // In check, the opponent moves at once, without showing that it thinks.
        if (result.King is not { State: KingState.Check }) await battle.Publish(new PlayEvent.OpponentThinking(pieces));
        if (result.Move is { Piece.Source: { } piece } move) return await Play(piece, move, result.King?.Piece.Source);
        if (result.King is not { State: KingState.CheckMate }) await ShowNoMove(pieces);
        return null;
    }

    /// <summary>Ends a battle that the player has won: views play the celebration.</summary>
    public virtual Task EndMatch() => battle.Publish(new PlayEvent.BattleWon());

    /// <summary>Searches for the best move on a worker thread. If that fails, the opponent skips its turn.</summary>
    private async Task<OpponentMoveResult> Search()
    {
        var random = new RandomNumbers(Game.Random.Int(0, int.MaxValue));
        var search = new OpponentMoveSearch(new BoardSimulator(battle.BattleBoard), battle.Settings.OtherTeam, randomizer?.IsRandom() == true, random)
        {
            ChessPieceType = battle.ChessPieceType,
        };
        try
        {
            return await Work(search.ComputeBestMove);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"The move search of {this} failed, the opponent skips its turn");
            return Failed;
        }
    }

    private async Task<BoardMove> Play(BoardPiece piece, BoardMoveSimulator move, BoardPiece? king)
    {
        piece.Mood = Mood.Angry;
        await battle.Publish(new PlayEvent.PieceSelected(piece));
        piece.Mood = Mood.Calm;
        _ = battle.Publish(new PlayEvent.MoveStarted(piece));
        var board = battle.BattleBoard;
        var captured = await ChessUtils.MovePieces(piece, board, move.From, move.To);
        if (king is not null) king.Mood = Mood.Calm;
        return new BoardMove(piece, board, move.From, move.To, captured, board);
    }

    /// <summary>Shows that the opponent can't move, though it is not checkmated: all its pieces look angry for a moment.</summary>
    private static async Task ShowNoMove(List<BoardPiece> pieces)
    {
        foreach (var piece in pieces) piece.Mood = Mood.Angry;
        await Seconds(1.5);
        foreach (var piece in pieces) piece.Mood = Mood.Calm;
    }
}
