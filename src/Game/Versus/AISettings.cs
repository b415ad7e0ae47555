using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>Settings of a computer opponent.</summary>
public sealed record AISettings
{
    /// <summary>Search depth and evaluation.</summary>
    public SearchSettings SearchSettings { get; init; } = new();

    /// <summary>Time limit per move in milliseconds. Ignored if the search depth is fixed.</summary>
    public int SearchTimeMillis { get; init; } = 1000;

    /// <summary>Name of the text asset with the opening book, or null for none.</summary>
    public string? Book { get; init; }

    /// <summary>Last half-move of the match, counted from 0, for which the opening book is used.</summary>
    public int MaxBookPly { get; init; } = 16;
}
