using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>A move of a match, and the position after it.</summary>
public readonly record struct PlayedMove(ChessEngine.Board Board, Move Move);
