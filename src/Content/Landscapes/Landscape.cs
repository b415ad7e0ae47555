using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// Defines a landscape: its grounds, colours, decorations and sounds. Boards, matches, the map and the won screen read it, so that no other
/// class depends on how a landscape looks.
/// </summary>
/// <param name="Name">Identifier in maps and saves, such as "beach". Also the folder of its pictures in assets/art.</param>
public sealed record Landscape(string Name)
{
    /// <summary>Materials of the land, such as "sand". The first is the default.</summary>
    public required IReadOnlyList<string> Grounds { get; init; }

    public required ShoreColours Shore { get; init; }

    /// <summary>Cell colours on thumbnails of boards.</summary>
    public required (SKColor Light, SKColor Dark) Squares { get; init; }

    /// <summary>
    /// Objects that only decorate, such as "palm-1". Maps can place each as scenery on land without cells, drawn behind the boards, or as a
    /// decoration at an exact position.
    /// </summary>
    public required IReadOnlyList<string> Decorations { get; init; }

    /// <summary>Default landmark on the horizon, such as "lighthouse": a picture on the sheet "far".</summary>
    public required string Horizon { get; init; }

    /// <summary>Objects around the board of a match.</summary>
    public required ArenaDecor Arena { get; init; }

    /// <summary>A piece that the player has freed in the chapter. It stands beside the king when the end of the chapter is celebrated.</summary>
    public string LastFreedPiece { get; init; } = "rook";

    /// <summary>Background colour of the arena's thumbnail in the match selection.</summary>
    public required SKColor ArenaColour { get; init; }

    /// <summary>The hill on which the king celebrates a crown: a picture on the screens' sheet "won".</summary>
    public string Hill { get; init; } = "won-hill";

    /// <summary>
    /// Objects on the next board, which the won screen shows beside the <see cref="Hill"/>. If empty, a picture of a board by the sea is
    /// shown.
    /// </summary>
    public IReadOnlyList<(string Picture, float X, float Y, float Size)> NextBoard { get; init; } = [];

    public string Music { get => field ?? $"music/{Name}"; init; }

    /// <summary>Background sound that plays all the time.</summary>
    public string Ambience { get => field ?? $"ambience/{Name}"; init; }

    /// <summary>Map icon of the gates that lead to this landscape.</summary>
    public string MapIcon { get => field ?? $"map/to-{Name}"; init; }

    /// <summary>Tile of the default ground.</summary>
    public string Ground => $"{Name}/{Grounds[0]}";
}
