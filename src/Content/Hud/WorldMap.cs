using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// The map of a part of the world, with a sign for the child's piece and one for each place that counts. A scene installs it with its
/// services, and then adds its <see cref="GameObject"/> and a camera for it.
/// </summary>
public sealed class WorldMap
{
    /// <summary>The child's own piece is in front of all others.</summary>
    public static readonly MapBeaconType Here = Icon("here", 0) with { Height = 1.9f };

    public static readonly MapBeaconType Next = Icon("next", 1) with { IsOpen = true };

    public static readonly MapBeaconType Visited = Icon("visited", 2);

    public static readonly MapBeaconType Closed = Icon("closed", 3) with { IsShut = true };

    /// <summary>Half of the height that one sees, in units.</summary>
    private const float Height = 9;

    /// <summary>The sea that one sees round the squares, in units.</summary>
    private const float Sea = 4;

    /// <summary>What the sky and its haze hide of the farthest squares, in units.</summary>
    private const float Sky = 2;

    private WorldMap(Container services)
    {
        var icons = new Group("Beacons").Fill();
        View.Page.Holding(icons, new Button(icon: "close", name: "close map", clicked: View.RequestClose).At(Anchor.TopRight, 28, 27));
        var viewer = new MapBeaconViewer(View, icons);
        services.Bind(View);
        services.Bind(viewer);
        GameObject = new GameObject("World map", viewer) { new Canvas("Map", 3) { View }.GameObject };
    }

    public GameObject GameObject { get; }

    public MapView View { get; } = new();

    /// <summary>Stands at a gate, and shows to which chapter that leads.</summary>
    public static MapBeaconType To(Chapter chapter) => Icon(chapter.Sign, 1);

    public static WorldMap Install(Container services) => new(services);

    /// <summary>Sees the map of these squares while it is open.</summary>
    public static GameObject MakeCamera(IReadOnlyCollection<Cell> cells)
    {
        var bounds = new SKRect(cells.Min(cell => cell.X), cells.Min(cell => cell.Y) * Units.CellDepth,
            cells.Max(cell => cell.X) + 1, (cells.Max(cell => cell.Y) + 1) * Units.CellDepth);
        // A low map lies in the middle of the window, which it must fill.
        bounds.Inflate(Sea, Math.Max(Sea, Height + MapCamera.SoftEdge - bounds.Height / 2));
        bounds.Bottom += Sky;
        return new GameObject("Map camera", new VirtualCamera { OrthographicSize = Height, Cells = cells.ToHashSet() },
            new MapCamera { CameraBounds = bounds });
    }

    private static MapBeaconType Icon(string name, int priority) => new(() => new Image($"map/{name}", name).Scaled(0.6f), Priority: priority);
}
