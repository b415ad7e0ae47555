using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>How a rival plays.</summary>
public sealed record AISettings
{
    /// <summary>How far he looks ahead, and what he cares for.</summary>
    public SearchSettings SearchSettings { get; init; } = new();

    /// <summary>The longest time that he thinks of a move, however slow the computer is. With a fixed depth it is not counted.</summary>
    public int SearchTimeMillis { get; init; } = 1000;

    /// <summary>The openings that he knows by heart: a text below assets. Without one he thinks from the first move on.</summary>
    public string? Book { get; init; }

    /// <summary>So many moves of either side after the start of the game he still looks into his book.</summary>
    public int MaxBookPly { get; init; } = 16;
}
