namespace Pawnhollow.ChessEngine;

/// <summary>What ends the search of a computer player: the time for a move, or only the search depth.</summary>
public enum SearchMode
{
    IterativeDeepening,
    FixedDepth,
}
