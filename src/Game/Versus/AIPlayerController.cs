using Pawnhollow.ChessEngine;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>A computer player. Uses its opening book as long as possible, then searches on a background thread.</summary>
public sealed class AIPlayerController(AISettings settings) : PlayerController
{
    [Inject] private TextResources texts = null!;

    private Searcher? searcher;
    private OpeningBook? book;
    private Task<Move>? search;

    public override void Initialize(ChessEngine.Board board, int colour)
    {
        base.Initialize(board, colour);
        searcher = new Searcher(board, settings.SearchSettings, CreateRandom());
        book = settings.Book is { } text ? new OpeningBook(texts.Read(text), CreateRandom()) : null;
    }

    /// <summary>Returns a book move at once, otherwise the best move when the search depth or the time limit is reached.</summary>
    public override async Task<Move> Move(ChessEngine.Board board)
    {
        if (book is not null && board.PlyCount <= settings.MaxBookPly
            && book.TryGetBookMove(FenUtility.CurrentFen(board), out var name)) return MoveUtility.MoveFromName(name, board);

        // Without background threads, as in tests, the same match must always go the same way.
        if (Game.Settings.RunsSynchronously && settings.SearchSettings.FixedSearchDepth >= 0) return searcher!.SearchInLine();

        search = searcher!.Search();
        try
        {
            await Until(() => search.IsCompleted,
                settings.SearchSettings.Mode == SearchMode.FixedDepth ? double.PositiveInfinity : settings.SearchTimeMillis / 1000.0);
        }
        finally
        {
            // Also stop the search if the match was stopped.
            searcher.EndSearch();
        }
        return await Until(search);
    }

    public override Task StopSearch() => search ?? Task.CompletedTask;

    private Random CreateRandom() => new(Game.Random.Int(0, int.MaxValue));
}
