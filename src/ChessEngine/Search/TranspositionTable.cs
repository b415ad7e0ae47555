namespace Pawnhollow.ChessEngine;

/// <summary>
/// Remembers what was found out about positions, since the same one is reached by many ways. A new entry replaces whatever stood in its
/// place.
/// </summary>
/// <param name="board">The board of the search.</param>
/// <param name="size">For how many positions there is room, 16 bytes each.</param>
internal sealed class TranspositionTable(Board board, int size)
{
    private readonly Entry[] entries = new Entry[size];

    private ref Entry Current => ref entries[board.CurrentGameState.ZobristKey % (ulong)entries.Length];

    /// <summary>The move that was best here, to be tried first. In rare cases it belongs to another position.</summary>
    public Move StoredMove => Current.Move;

    /// <summary>Whether the position was already searched as deeply as now, with a result that settles it between the two bounds.</summary>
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

    /// <summary>Forgets everything, since it was found by a rival who saw the board otherwise.</summary>
    public void Clear() => Array.Clear(entries);

    public void Store(int depth, int plyFromRoot, int score, Bound bound, Move move)
    {
        var value = CorrectMateScoreForStorage(score, plyFromRoot);
        Current = new Entry(board.CurrentGameState.ZobristKey, value, move, (byte)Math.Min(depth, byte.MaxValue), bound);
    }

    /// <summary>A mate is so many moves away from the root, but is kept as so many moves away from the position.</summary>
    private static int CorrectMateScoreForStorage(int score, int plyFromRoot) =>
        Searcher.IsMateScore(score) ? score + Math.Sign(score) * plyFromRoot : score;

    private static int CorrectRetrievedMateScore(int score, int plyFromRoot) =>
        Searcher.IsMateScore(score) ? score - Math.Sign(score) * plyFromRoot : score;

    private readonly record struct Entry(ulong Key, int Value, Move Move, byte Depth, Bound Bound);
}
