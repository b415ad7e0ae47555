using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Creates everything around the boards of a landscape: water or land, sky, plants in the corners and light. In a cave or a house, shows
/// its walls instead.
/// </summary>
/// <param name="landscape">Folder of the landscape in assets/art, such as "beach".</param>
public sealed class Surroundings(string landscape) : Component
{
    private const int ExpanseOrder = -100;
    private const int HazeOrder = -30;
    private const int SkyOrder = -20;

    /// <summary>Sorting order of the light: below markers and pieces, so that it does not tint faces.</summary>
    private const int LightOrder = -15;
    private const int SideOrder = 100;

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    private readonly GameObject outside = new("Outside");
    private readonly GameObject cave = new("Cave");
    private readonly ForegroundCorner[] corners = [new(isLeft: true), new(isLeft: false)];
    private readonly Sky sky = new(landscape) { Order = SkyOrder };

    /// <summary>Names of the large pictures that a landscape by the water shows at once. Scenes preload them.</summary>
    public static IEnumerable<string> PreloadedPictures(string landscape) => new[]
    {
        "water#water-depth", "water#water-glints", "water#water-waves-1", "water#water-waves-2", "water#water-waves-3", "land#land-marks",
        "far#far-sky", "far#far-sun", "far#far-hills", "front#front-ground",
    }.Select(name => $"{landscape}/{name}");

    public string Landscape => landscape;

    /// <summary>Whether the boards are surrounded by land instead of water.</summary>
    public bool OnLand { get; init; }

    /// <summary>Whether the player's piece is in a cave or a house.</summary>
    public bool IsInside => cave.Active;

    /// <summary>Name of the landmark on the horizon, such as "lighthouse". A new one rises after the old one has sunk.</summary>
    public string? Next { get => sky.Next; set => sky.Next = value; }

    /// <summary>Nearness of the landmark, 0 to 1. A nearer landmark is drawn larger.</summary>
    public float Nearness { get => sky.Nearness; set => sky.Nearness = value; }

    /// <summary>Moves the sun to the left, because another element hangs at its usual position.</summary>
    public bool IsSunOnLeft { get => sky.IsSunOnLeft; set => sky.IsSunOnLeft = value; }

    /// <summary>Index of the board on which the player is. It decides which decoration the corners of the window show.</summary>
    public int PassedBoards
    {
        get;
        set
        {
            field = value;
            for (var i = 0; i < corners.Length; i++) corners[i].ShowsToys = !OnLand && value % 3 == corners.Length - i;
        }
    }

    /// <summary>Tints the foreground layers, which are in front of everything on the boards.</summary>
    public void Tint(SKColor colour)
    {
        var front = outside.FindBelow<Foreground>(includeInactive: true);
        foreach (var paper in corners.Select(corner => (Visual?)corner.IfAlive()?.GameObject.Find<Puppet>()).Append(front).OfType<Visual>())
            paper.Tint = colour;
    }

    protected override void OnCreated()
    {
        outside.Add(new GameObject("Expanse", new BackgroundGround(landscape, OnLand) { Order = ExpanseOrder }));
        outside.Add(new GameObject("Haze", new Haze(landscape) { Order = HazeOrder }));
        outside.Add(new GameObject("Sky", sky));
        outside.Add(new GameObject("Foreground", new Foreground(landscape) { Layer = "Gameplay", Order = SideOrder - 1 }));
        outside.Add(new GameObject("Light", new Sunlight { Order = LightOrder }));
        cave.Add(new GameObject("Rock", new Cave(landscape, isBefore: false) { Order = ExpanseOrder }));
        cave.Add(new GameObject("Crystals", new Cave(landscape, isBefore: true) { Layer = "Gameplay", Order = SideOrder }));
        cave.Active = false;
        GameObject.Add(outside);
        GameObject.Add(cave);
    }

    protected override void OnStarted()
    {
        if (Game.Display.Camera is not { } camera) return;
        foreach (var corner in corners)
        {
            var side = corner == corners[0] ? "left" : "right";
            var paper = new Puppet($"{landscape}/side-{(OnLand ? "land" : "water")}-{side}") { Layer = "Gameplay", Order = SideOrder };
            camera.GameObject.Add(new GameObject("Paper " + side, paper, new Animator(), corner));
        }
    }

    protected override void Update()
    {
        var isNowInside = players?.Player?.GameObject.FindAbove<Board>() is { Interior: true };
        if (isNowInside == IsInside) return;
        cave.Active = isNowInside;
        outside.Active = !isNowInside;
        foreach (var paper in corners) paper.GameObject.Active = !isNowInside;
    }
}
