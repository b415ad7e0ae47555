namespace Pawnhollow.Rules;

/// <summary>What the child's piece can be.</summary>
public sealed record PieceSwitcherConfig(BoardPieceConfig Default, IReadOnlyList<BoardPieceConfig> Pieces);
