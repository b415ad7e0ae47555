namespace Pawnhollow.ChessEngine;

/// <summary>What a remembered score says about the true one.</summary>
internal enum Bound : byte
{
    Exact,

    /// <summary>The position is worth at least this much: the search of it was cut off.</summary>
    Lower,

    /// <summary>The position is worth at most this much: no move was good enough.</summary>
    Upper,
}
