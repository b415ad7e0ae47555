namespace Pawnhollow.ChessEngine;

/// <summary>
/// Caches search results by position, because different move orders lead to the same position. A new entry always replaces the old one in
/// its slot.
/// </summary>
/// <param name="board">The board of the search.</param>
/// <param name="size">Number of entries, 16 bytes each.</param>
internal sealed class TranspositionTable(Board board, int size)
{
    private readonly Entry[] entries = new Entry[size];

    private ref Entry Current => ref entries[board.CurrentGameState.ZobristKey % (ulong)entries.Length];

    /// <summary>
    /// Best move of an earlier search, to be tried first. Rarely it belongs to another position, because the key is not compared.
    /// </summary>
    public Move StoredMove => Current.Move;

    /// <summary>Returns true if the position was searched at least this deep and the stored score settles it for these bounds.</summary>
    public bool TryLookup(int depth, int plyFromRoot, int alpha, int beta, out int score)
    {
        ref readonly var entry = ref Current;
        score = 0;
        if (entry.Key != board.CurrentGameState.ZobristKey || entry.Depth < depth) return false;

        score = CorrectRetrievedMateScore(entry.Value, plyFromRoot);
        return entry.Bound switch
        {
            Bound.Exact => true,
            Bound.Lower => score >= beta,
            _ => score <= alpha,
        };
    }

    /// <summary>Removes all results. A player that makes errors must do this each turn, because its errors differ each turn.</summary>
    public void Clear() => Array.Clear(entries);

    public void Store(int depth, int plyFromRoot, int score, Bound bound, Move move)
    {
        var value = CorrectMateScoreForStorage(score, plyFromRoot);
        Current = new Entry(board.CurrentGameState.ZobristKey, value, move, (byte)Math.Min(depth, byte.MaxValue), bound);
    }

    /// <summary>
    /// Mate scores count plies from the root, but are stored as plies from the position, which can be reached at other depths.
    /// </summary>
    private static int CorrectMateScoreForStorage(int score, int plyFromRoot) =>
        Searcher.IsMateScore(score) ? score + Math.Sign(score) * plyFromRoot : score;

    private static int CorrectRetrievedMateScore(int score, int plyFromRoot) =>
        Searcher.IsMateScore(score) ? score - Math.Sign(score) * plyFromRoot : score;

    private readonly record struct Entry(ulong Key, int Value, Move Move, byte Depth, Bound Bound);
}
