using SkiaSharp;

namespace Pawnhollow;

/// <summary>An arena in which the child plays matches.</summary>
public sealed class BattleArena(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>The squares of its board.</summary>
    public required BoardCellTile Tile { get; init; }

    /// <summary>That of its ground, as one remembers it.</summary>
    public SKColor Colour { get; init; } = SKColors.White;

    /// <summary>A small picture of it.</summary>
    public string? Icon { get; init; }

    /// <summary>What one hears there all the time.</summary>
    public AudioEvent? AmbientSound { get; init; }
}
