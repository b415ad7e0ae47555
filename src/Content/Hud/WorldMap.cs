using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// The map of a chapter, with markers for the player's piece, the boards and the gates. A scene calls <see cref="Install"/>, then adds <see
/// cref="GameObject"/> and the camera of <see cref="MakeCamera"/>.
/// </summary>
public sealed class WorldMap
{
    /// <summary>Marks the player's piece, in front of all other markers.</summary>
    public static readonly MapBeaconType Here = Icon("here", 0) with { Height = 1.9f };

    public static readonly MapBeaconType Next = Icon("next", 1) with { IsOpen = true };

    public static readonly MapBeaconType Visited = Icon("visited", 2);

    public static readonly MapBeaconType Closed = Icon("closed", 3) with { IsLocked = true };

    /// <summary>Half of the visible height, in units.</summary>
    private const float Height = 9;

    /// <summary>Width of the sea that is visible around the cells, in units.</summary>
    private const float Sea = 4;

    /// <summary>Height of the area that the sky and its haze hide behind the farthest cells, in units.</summary>
    private const float Sky = 2;

    private WorldMap(Container services)
    {
        var icons = new Group("Beacons").Fill();
        View.Page.Holding(icons,
            new Button(icon: "close", name: "close map", clicked: View.RequestClose) { IsPrimary = true }.At(Anchor.TopRight, 28, 27));
        var viewer = new MapBeaconViewer(View, icons);
        services.Bind(View);
        services.Bind(viewer);
        GameObject = new GameObject("World map", viewer) { new Canvas("Map", 3) { View }.GameObject };
    }

    public GameObject GameObject { get; }

    public MapView View { get; } = new();

    /// <summary>Creates the marker of a gate, with the icon of the chapter behind it.</summary>
    public static MapBeaconType MakeGateMarker(Chapter chapter) =>
        new(() => new Image(chapter.MapIcon, chapter.MapIcon).Scaled(0.6f), Priority: 1);

    public static WorldMap Install(Container services) => new(services);

    /// <summary>Creates the camera that shows these cells while the map is open.</summary>
    public static GameObject MakeCamera(IReadOnlyCollection<Cell> cells)
    {
        var bounds = new SKRect(cells.Min(cell => cell.X), cells.Min(cell => cell.Y) * Units.CellDepth,
            cells.Max(cell => cell.X) + 1, (cells.Max(cell => cell.Y) + 1) * Units.CellDepth);
        bounds.Inflate(Sea, Sea);
        bounds.Bottom += Sky;
        return new GameObject("Map camera", new VirtualCamera { OrthographicSize = Height, Cells = cells.ToHashSet() },
            new MapCamera { CameraBounds = bounds });
    }

    private static MapBeaconType Icon(string name, int priority) => new(() => new Image($"map/{name}", name).Scaled(0.6f), Priority: priority);
}
