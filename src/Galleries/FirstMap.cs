using System.Numerics;

namespace Pawnhollow.Galleries;

/// <summary>A larger part of the world, with a map that can be dragged.</summary>
public sealed class FirstMap() : BoardScene(Legend.Read("Beach", Drawing) with { Rules = "World", Land = Beach })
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

    /// <summary>Outlines of the beach on both sides of the bay.</summary>
    private static readonly Vector2[][] Beach =
    [
        [new(-14, 1), new(-5, 1.4f), new(2, 0), new(9, -0.6f), new(15, 0.6f), new(21, -0.4f), new(28, 0.8f), new(35, 2.6f),
            new(60, 3), new(60, -20), new(-14, -20)],
        [new(21, 9.6f), new(25, 7.6f), new(31, 6.9f), new(36, 7.6f), new(60, 6), new(60, 20), new(21, 20)],
    ];

    private static readonly (Cell Cell, MapBeaconType Type)[] Places =
        [(new(10, 2), WorldMap.Visited), (new(20, 4), WorldMap.Next), (new(27, 4), WorldMap.Closed)];

    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Object('K', "Leader").Object('n', "white n").Object('r', "white r").Object('b', "white b").Object('#', "beach/rock-1");

    private WorldMap map = null!;

    public override void Install(Container services)
    {
        base.Install(services);
        map = WorldMap.Install(services);
    }

    public override void Build(Scene scene)
    {
        base.Build(scene);
        var board = scene.Find<Board>()!;
        board.GameObject.Descendant("k_player")!.Add(new MapBeacon(WorldMap.Here));
        scene.Add(WorldMap.MakeCamera(board.Navigation));
        foreach (var (cell, type) in Places) scene.Add(new GameObject("Place", new MapBeacon(type)) { Position = cell.Centre });
        scene.Add(map.GameObject);
        scene.Add(new Canvas("Controls") { new Button(icon: "map", name: "map", clicked: map.View.Open).At(Anchor.TopRight, 28, 27) });
    }
}
