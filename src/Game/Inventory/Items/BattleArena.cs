using SkiaSharp;

namespace Pawnhollow;

/// <summary>An arena for chess matches.</summary>
public sealed class BattleArena(string name, ItemType itemType) : Item(name, itemType)
{
    /// <summary>The tile for the cells of its board.</summary>
    public required BoardCellTile Tile { get; init; }

    public SKColor Colour { get; init; } = SKColors.White;

    public string? Icon { get; init; }

    /// <summary>Sound that is played in the arena all the time.</summary>
    public AudioEvent? AmbientSound { get; init; }
}
