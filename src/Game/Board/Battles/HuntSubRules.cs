namespace Pawnhollow;

/// <summary>
/// Plays chess against the child: it thinks while its pieces take turns at being chosen, and moves the one with the best idea.
/// A rabbit that is alone runs its own way. The child wins when it catches the king, a crown, or everybody.
/// </summary>
public sealed class HuntSubRules : BattleSubRuler
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Self(Optional = true)] private RabbitRescue? rescue = null;

    private HuntResult? found;
    private ChessSortedListRandomizer? randomizer;

    /// <summary>Seconds for which each piece is chosen while it thinks.</summary>
    public double TimeSelectPiece { get; init; } = 0.075;

    /// <summary>Seconds for which the child sees who is about to move, and where it can go.</summary>
    public double TimeShowMove { get; init; } = 0.5;

    public AudioEvent? MoveAudio { get; init; }

    /// <summary>Lets it make so many of each few moves at random.</summary>
    public void SetRandomMoveProportion(int listSize, int randomSize) =>
        randomizer = new ChessSortedListRandomizer(Game.Random, listSize, randomSize);

    public override bool MatchIsOver(Board board) =>
        Battle.GetSide(player: false).Count == 0 || Battle.LastPieceCaught is { } caught && caught.Team != Battle.Settings.PlayerTeam
            && (caught.PieceName == "k" || caught.Thing.Find<BoardPieceItem>() is { IsPrize: true });

    public override Task EndMatch(Board board) =>
        Battle.BattleType == BattleMode.Hunt && rescue is not null ? rescue.EndHuntBattle(Battle) : Task.CompletedTask;

    public override async Task<ChessPieceBattleState?> GetKingState(Board board)
    {
        found = await Search(board);
        return found.King;
    }

    public override async Task<BoardMove?> IA(Board board)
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
        if (result.King is not { State: KingState.Check }) await ChoosePiece(pieces);
        if (result.Move is { Piece.Source: { } piece } move) return await Play(board, piece, move, result.King?.Piece.Source);
        if (result.King is not { State: KingState.CheckMate }) await Sulk(pieces);
        return null;
    }

    /// <summary>Thinks in a worker. When that goes wrong, this side lets its turn pass.</summary>
    private async Task<HuntResult> Search(Board board)
    {
        var random = new RandomNumbers(Game.Random.Int(0, int.MaxValue));
        var search = new HuntSearch(new BoardSimulator(board), Battle.Settings.IATeam, randomizer?.IsRandom() == true, random);
        try
        {
            return await Work(search.ComputeBestMove);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Game.Log.Fail(exception, $"{this} thinking about its move");
            return new HuntResult(null, null);
        }
    }

    /// <summary>Shows that it thinks: now this piece, now that one, never the same twice.</summary>
    private async Task ChoosePiece(List<BoardPiece> pieces)
    {
        BoardPiece? last = null;
        var times = pieces.Count > 1 ? 2 * pieces.Count : pieces.Count;
        for (var i = 0; i < times; i++)
        {
            var others = pieces.FindAll(piece => piece != last || pieces.Count == 1);
            last = Game.Random.Pick(others);
            Battle.Selection.SelectPieceUI(last);
            await Seconds(TimeSelectPiece);
        }
        Battle.Selection.HideUIPieceSelected();
    }

    private async Task<BoardMove> Play(Board board, BoardPiece piece, BoardMoveSimulator move, BoardPiece? king)
    {
        piece.Mood = Mood.Angry;
        Battle.Selection.SelectPieceUI(piece);
        Battle.Selection.HighlightPieceMoves(piece);
        await Seconds(TimeShowMove);
        piece.Mood = Mood.Calm;
        Battle.Selection.Clear();
        Battle.Selection.ShowCheck(null);
        if (MoveAudio is not null) audio?.PlayAtCamera(MoveAudio);
        var prey = await ChessUtils.MovePieces(piece, board, move.From, move.To);
        if (king is not null) king.Mood = Mood.Calm;
        return new BoardMove(piece, board, move.From, move.To, prey, board);
    }

    /// <summary>It can't move, though nobody threatens its king.</summary>
    private static async Task Sulk(List<BoardPiece> pieces)
    {
        foreach (var piece in pieces) piece.Mood = Mood.Angry;
        await Seconds(1.5);
        foreach (var piece in pieces) piece.Mood = Mood.Calm;
    }
}
