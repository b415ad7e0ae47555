using Pawnhollow.ChessEngine;
using Pawnhollow.Localisation;

namespace Pawnhollow;

/// <summary>A rival: plays from his book of openings while he can, then thinks, on a thread of its own.</summary>
public sealed class AIPlayerController(AISettings settings) : PlayerController
{
    [Inject] private TextResources texts = null!;

    private Searcher? searcher;
    private OpeningBook? book;
    private Task<Move>? search;

    public override void Initialize(ChessEngine.Board board, int colour)
    {
        base.Initialize(board, colour);
        searcher = new Searcher(board, settings.SearchSettings, Luck());
        book = settings.Book is { } text ? new OpeningBook(texts.Read(text), Luck()) : null;
    }

    /// <summary>At once if he knows the position, else as soon as he has looked as far ahead as he does, or his time is over.</summary>
    public override async Task<Move> Move(ChessEngine.Board board)
    {
        if (book is not null && board.PlyCount <= settings.MaxBookPly
            && book.TryGetBookMove(FenUtility.CurrentFen(board), out var name)) return MoveUtility.MoveFromName(name, board);

        // Where no other thread may work, as in tests, the same match goes the same way each time.
        if (Game.Settings.RunsSynchronously && settings.SearchSettings.FixedSearchDepth >= 0) return searcher!.SearchInLine();

        search = searcher!.Search();
        try
        {
            await Until(() => search.IsCompleted,
                settings.SearchSettings.Mode == SearchMode.FixedDepth ? double.PositiveInfinity : settings.SearchTimeMillis / 1000.0);
        }
        finally
        {
            // Also when the match was stopped: the rival does not think on for a match that is over.
            searcher.EndSearch();
        }
        return await Until(search);
    }

    public override Task StopThinking() => search ?? Task.CompletedTask;

    private Random Luck() => new(Game.Random.Int(0, int.MaxValue));
}
