namespace Pawnhollow.Content;

/// <summary>A larger piece of the world, with a map that one can push around.</summary>
public sealed class FirstMap : SceneTemplate
{
    private const string Drawing = """
        ~~~~~~~~~~~~~~~~~~~....~~~~~~~~
        ~....~~~~~~......~~.n..~~~....~
        ~....~~~~......#.~~...~~~~..b.~
        ~..K.........~~......~~~~....~~
        ~....~~..#.~~~~~~.r..........~~
        ~~..~~~~...~~~~~~....~~~~...~~~
        ~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~~
        """;

    private static readonly (Cell Cell, MapBeaconType Type)[] Places = [(new(10, 2), WorldMap.Visited), (new(20, 4), WorldMap.Next), (new(27, 4), WorldMap.Closed)];

    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", false)
        .Thing('K', "Leader").Thing('n', "white n").Thing('r', "white r").Thing('b', "white b").Thing('#', "beach/rock-1");

    private WorldMap map = null!;

    public override void Install(Container services)
    {
        BoardServices.Install(services);
        CameraSystem.Install(services);
        map = WorldMap.Install(services);
    }

    public override void Build(Scene scene)
    {
        var plan = Legend.Read("Beach", Drawing) with { Rules = "World" };
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around(plan.Navigation));
        scene.Add(WorldMap.MakeCamera(plan.Navigation));
        scene.Add(new Thing("Around", new Surroundings("beach") { Next = "lighthouse" }));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan))
        {
            board.Add(new MapDeanimator());
            board.Descendant("k_player")!.Add(new MapBeacon(WorldMap.Here));
            scene.Add(board);
        }
        foreach (var (cell, type) in Places) scene.Add(new Thing("Place", new MapBeacon(type)) { Position = cell.Centre });
        scene.Add(map.Thing);
        scene.Add(new Canvas("Controls") { new Button(icon: "map", name: "map", clicked: map.Toggle).At(Anchor.TopRight, 28, 27) });
    }
}
