namespace Pawnhollow.ChessEngine;

/// <summary>Result and statistics of a search.</summary>
/// <param name="CompletedIterations">The greatest depth that was completed.</param>
/// <param name="PositionsEvaluated">Number of evaluated positions.</param>
/// <param name="CutOffs">Number of beta cut-offs: a move was so good that the remaining ones were skipped.</param>
/// <param name="Move">The best move.</param>
/// <param name="Eval">Its score for the side that moves.</param>
/// <param name="MoveIsFromPartialSearch">Whether the search was stopped before it had tried all moves at the last depth.</param>
public readonly record struct SearchDiagnostics(
    int CompletedIterations, int PositionsEvaluated, long CutOffs, Move Move, int Eval, bool MoveIsFromPartialSearch);
