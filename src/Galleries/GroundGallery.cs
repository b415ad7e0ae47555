namespace Pawnhollow.Galleries;

/// <summary>
/// All ground transitions of one landscape: shores, cliffs, paths, walls, shallow water and tracks. Buttons switch landscape and edge
/// type.
/// </summary>
public sealed class GroundGallery : BoardScene
{
    /// <summary>Contains every corner that four cells of land and water can form, and every connection of paths and walls.</summary>
    private const string Drawing = """
        ===.=..,###,#,
        ===.=..,###,#,
        ===.=..,###,#,
        .###...,,,,,,,
        =.~.~~~~,~,~,#
        ...~..~,~~~,,.
        ===.st~::.::::
        """;

    private readonly BoardEdge edge;

    public GroundGallery() : this(Landscapes.All[0], BoardEdge.Shore)
    {
    }

    public GroundGallery(Landscape landscape, BoardEdge edge) : base(Read(landscape) with { Edge = edge })
    {
        this.edge = edge;
        (Landscape, Horizon) = (landscape, []);
    }

    public override void Build(Scene scene)
    {
        base.Build(scene);
        scene.Add(new Canvas("Controls")
        {
            new Button(icon: "map", name: "place", clicked: () => Show(After(Landscapes.All, Landscape), edge)).At(Anchor.BottomRight, 28, 27),
            new Button(icon: "swap", name: "edge", clicked: () => Show(Landscape, After(Enum.GetValues<BoardEdge>(), edge)))
                .At(Anchor.BottomRight, 128, 27),
        });

        void Show(Landscape next, BoardEdge nextEdge) =>
            _ = scene.Game.Scenes.Load(nameof(GroundGallery), new GroundGallery(next, nextEdge));
    }

    private static BoardDefinition Read(Landscape landscape)
    {
        var (name, ground) = (landscape.Name, landscape.Ground);
        return new BoardLegend().Ground('.', ground).Ground(',', $"{name}/{landscape.Grounds[^1]}").Ground('~', name + "/water", walkable: false)
            .Ground('=', ground, over: name + "/path").Ground(':', name + "/shallow").Ground('t', ground, over: name + "/track")
            .Ground('s', ground, over: name + "/steps")
            .Object('#', name + "/wall").Read(name, Drawing);
    }

    private static T After<T>(IEnumerable<T> all, T one) =>
        all.SkipWhile(other => !Equals(other, one)).Skip(1).DefaultIfEmpty(all.First()).First();
}
