namespace Pawnhollow.Rules;

/// <summary>The kinds of piece that the player's piece can become.</summary>
public sealed record PieceSwitcherConfig(BoardPieceConfig Default, IReadOnlyList<BoardPieceConfig> Pieces);
