using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// All that makes a landscape: its grounds, its colours, what stands there and what one hears. Its drawings lie in the folder of its name
/// below assets/art. Boards, matches, the map and the celebration of a crown ask it, and no other class knows how a landscape looks.
/// </summary>
/// <param name="Name">Such as "beach". Maps and saves know it by that.</param>
public sealed record Landscape(string Name)
{
    /// <summary>What its land can be made of, such as "sand"; the first is the usual one.</summary>
    public required IReadOnlyList<string> Grounds { get; init; }

    /// <summary>How its land ends at the water.</summary>
    public required ShoreColours Shore { get; init; }

    /// <summary>The colours of its squares on small pictures of boards.</summary>
    public required (SKColor Light, SKColor Dark) Squares { get; init; }

    /// <summary>
    /// What only decorates, such as "palm-1". It can stand on land without squares, where it is painted with the ground, or exactly in its
    /// place.
    /// </summary>
    public required IReadOnlyList<string> Decorations { get; init; }

    /// <summary>What one sees far away where a board does not say otherwise, such as "lighthouse": a land on the sheet "far".</summary>
    public required string Horizon { get; init; }

    /// <summary>What stands round the board of a match.</summary>
    public required ArenaDecor Arena { get; init; }

    /// <summary>Of all pieces that the child has freed by the end of its chapter, the one that came last.</summary>
    public string NewestFriend { get; init; } = "rook";

    /// <summary>The colour behind its small picture where a match is chosen.</summary>
    public required SKColor ArenaColour { get; init; }

    /// <summary>The hill on which the king celebrates a crown: a picture on the sheet "won" of the screens.</summary>
    public string Hill { get; init; } = "won-hill";

    /// <summary>What stands on the next board, which waits beside that hill; without any, a picture of a board by the sea is seen.</summary>
    public IReadOnlyList<(string Picture, float X, float Y, float Size)> NextBoard { get; init; } = [];

    public string Music { get => field ?? $"music/{Name}"; init; }

    /// <summary>What one hears there all the time.</summary>
    public string Ambience { get => field ?? $"ambience/{Name}"; init; }

    /// <summary>The picture on the map, at gates that lead there.</summary>
    public string Sign { get => field ?? $"to-{Name}"; init; }

    /// <summary>The tile of the usual ground.</summary>
    public string Ground => $"{Name}/{Grounds[0]}";
}
