namespace Pawnhollow.ChessEngine;

/// <summary>How a stored score relates to the exact one.</summary>
internal enum Bound : byte
{
    Exact,

    /// <summary>The exact score is at least this high: the search was cut off.</summary>
    Lower,

    /// <summary>The exact score is at most this high: no move was good enough.</summary>
    Upper,
}
