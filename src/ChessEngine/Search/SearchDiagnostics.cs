namespace Pawnhollow.ChessEngine;

/// <summary>What a search did and found.</summary>
/// <param name="CompletedIterations">The depth that was searched to its end.</param>
/// <param name="PositionsEvaluated">The positions that were judged.</param>
/// <param name="CutOffs">How often a move was so good that the rest needed no look.</param>
/// <param name="Move">The best move.</param>
/// <param name="Eval">Its score for the side that moves.</param>
/// <param name="MoveIsFromPartialSearch">Whether the search was stopped before it had seen all moves at this depth.</param>
public readonly record struct SearchDiagnostics(
    int CompletedIterations, int PositionsEvaluated, long CutOffs, Move Move, int Eval, bool MoveIsFromPartialSearch);
