namespace Pawnhollow.Galleries;

/// <summary>
/// The ground of one place with all its transitions: shores, cliffs or fronts, paths, walls, shallow water and traces. The buttons lead
/// to the next place, and to the next kind of edge.
/// </summary>
public sealed class GroundGallery : BoardScene
{
    /// <summary>Every way in which four squares can meet, and in which paths and walls go on.</summary>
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

    public GroundGallery() : this(Grounds.Places.First(), BoardEdge.Shore)
    {
    }

    public GroundGallery(string place, BoardEdge edge) : base(Read(place) with { Edge = edge })
    {
        this.edge = edge;
        (Place, Horizon) = (place, []);
    }

    public override void Build(Scene scene)
    {
        base.Build(scene);
        scene.Add(new Canvas("Controls")
        {
            new Button(icon: "map", name: "place", clicked: () => Show(After(Grounds.Places, Place), edge)).At(Anchor.BottomRight, 28, 27),
            new Button(icon: "swap", name: "edge", clicked: () => Show(Place, After(Enum.GetValues<BoardEdge>(), edge)))
                .At(Anchor.BottomRight, 128, 27),
        });

        void Show(string nextPlace, BoardEdge nextEdge) =>
            _ = scene.Game.Scenes.Load(nameof(GroundGallery), new GroundGallery(nextPlace, nextEdge));
    }

    private static BoardPlan Read(string place)
    {
        var ground = Grounds.Of(place)[0];
        return new BoardLegend().Ground('.', ground).Ground(',', Grounds.Of(place)[^1]).Ground('~', place + "/water", walkable: false)
            .Ground('=', ground, over: place + "/path").Ground(':', place + "/shallow").Ground('t', ground, over: place + "/track")
            .Ground('s', ground, over: place + "/steps")
            .Thing('#', place + "/wall").Read(place, Drawing);
    }

    private static T After<T>(IEnumerable<T> all, T one) =>
        all.SkipWhile(other => !Equals(other, one)).Skip(1).DefaultIfEmpty(all.First()).First();
}
