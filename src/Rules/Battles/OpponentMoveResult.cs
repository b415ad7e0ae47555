namespace Pawnhollow.Rules;

/// <summary>What a <see cref="OpponentMoveSearch"/> found.</summary>
/// <param name="King">How the king of the searching side stands; none when it has no king.</param>
/// <param name="Move">Its best move; none when it can't move.</param>
public sealed record OpponentMoveResult(ChessPieceBattleState? King, BoardMoveSimulator? Move);
