namespace Pawnhollow.Rules;

/// <summary>The result of an <see cref="OpponentMoveSearch"/>.</summary>
/// <param name="King">State of the king of the searching side; null if it has no king.</param>
/// <param name="Move">The best move; null if there is none.</param>
public sealed record OpponentMoveResult(ChessPieceBattleState? King, BoardMoveSimulator? Move);
