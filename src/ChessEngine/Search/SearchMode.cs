namespace Pawnhollow.ChessEngine;

/// <summary>What ends the search of a computer player: its time, or only the depth.</summary>
public enum SearchMode
{
    IterativeDeepening,
    FixedDepth,
}
