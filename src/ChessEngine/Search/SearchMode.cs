namespace Pawnhollow.ChessEngine;

/// <summary>What ends the thinking of a computer player: its time, or the depth alone.</summary>
public enum SearchMode
{
    IterativeDeepening,
    FixedDepth,
}
