namespace Pawnhollow.Rules;

/// <summary>
/// Plays chess against the child: it thinks while its pieces take turns at being chosen, and moves the one with the best idea.
/// A rabbit that is alone runs its own way. The child wins when it catches the king, a crown, or everybody.
/// </summary>
public sealed class HuntSubRules : BattleSubRuler
{
    private OpponentMoveResult? found;
    private ChessSortedListRandomizer? randomizer;

    /// <summary>Lets it make so many of each few moves at random.</summary>
    public void SetRandomMoveProportion(int listSize, int randomSize) =>
        randomizer = new ChessSortedListRandomizer(Game.Random, listSize, randomSize);

    public override bool MatchIsOver(Board board) =>
        Battle.GetSide(player: false).Count == 0 || Battle.LastPieceCaught is { } caught && caught.Team != Battle.Settings.PlayerTeam
            && (caught.PieceName == "k" || caught.GameObject.Find<ICollectible>() is { IsPrize: true });

    public override async Task<ChessPieceBattleState?> GetKingState(Board board)
    {
        found = await Search(board);
        return found.King;
    }

    public override async Task<BoardMove?> TakeTurn(Board board)
    {
        var pieces = Battle.GetSide(player: false);
        if (pieces is [{ IsFriend: true, Behaviors.SubBehaviors.Count: > 0 } rabbit])
        {
            await rabbit.TakeTurn(board);
            rabbit.Mood = Mood.Calm;
            return null;
        }
        // How its king stands was asked before, and nothing has changed since.
        var result = found ?? await Search(board);
        found = null;
        // Who is in check doesn't think long: it runs.
        if (result.King is not { State: KingState.Check }) await Battle.Publish(new PlayEvent.OpponentThinking(pieces));
        if (result.Move is { Piece.Source: { } piece } move) return await Play(board, piece, move, result.King?.Piece.Source);
        if (result.King is not { State: KingState.CheckMate }) await Sulk(pieces);
        return null;
    }

    /// <summary>Thinks in a worker. When that goes wrong, this side lets its turn pass.</summary>
    private async Task<OpponentMoveResult> Search(Board board)
    {
        var random = new RandomNumbers(Game.Random.Int(0, int.MaxValue));
        var search = new OpponentMoveSearch(new BoardSimulator(board), Battle.Settings.OtherTeam, randomizer?.IsRandom() == true, random);
        try
        {
            return await Work(search.ComputeBestMove);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Error(exception, $"{this} thinking about its move");
            return new OpponentMoveResult(null, null);
        }
    }

    private async Task<BoardMove> Play(Board board, BoardPiece piece, BoardMoveSimulator move, BoardPiece? king)
    {
        piece.Mood = Mood.Angry;
        await Battle.Publish(new PlayEvent.PieceSelected(piece));
        piece.Mood = Mood.Calm;
        _ = Battle.Publish(new PlayEvent.MoveStarted(piece));
        var prey = await ChessUtils.MovePieces(piece, board, move.From, move.To);
        if (king is not null) king.Mood = Mood.Calm;
        return new BoardMove(piece, board, move.From, move.To, prey, board);
    }

    /// <summary>Shows that this side can't move, though no enemy threatens its king: all its pieces look angry for a moment.</summary>
    private static async Task Sulk(List<BoardPiece> pieces)
    {
        foreach (var piece in pieces) piece.Mood = Mood.Angry;
        await Seconds(1.5);
        foreach (var piece in pieces) piece.Mood = Mood.Calm;
    }
}
