namespace Pawnhollow.Content;

/// <summary>
/// The ground of one place with all its transitions: shores, cliffs or fronts, paths, walls, shallow water and traces. The buttons lead
/// to the next place, and to the next kind of edge.
/// </summary>
public sealed class GroundGallery(string place, BoardEdge edge) : SceneTemplate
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

    public GroundGallery() : this(Grounds.Places.First(), BoardEdge.Shore)
    {
    }

    public override void Install(Container services)
    {
        BoardServices.Install(services);
        CameraSystem.Install(services);
    }

    public override void Build(Scene scene)
    {
        var ground = Grounds.Of(place)[0];
        var other = Grounds.Of(place)[^1];
        var legend = new BoardLegend().Ground('.', ground).Ground(',', other).Ground('~', place + "/water", walkable: false)
            .Ground('=', ground, over: place + "/path").Ground(':', place + "/shallow").Ground('t', ground, over: place + "/track")
            .Ground('s', ground, over: place + "/steps")
            .Thing('#', place + "/wall");
        var plan = legend.Read(place, Drawing) with { Edge = edge };
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around(plan.Navigation, always: true));
        scene.Add(new Thing("Around", new Surroundings(place) { OnLand = edge != BoardEdge.Shore }));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan)) scene.Add(board);
        scene.Add(new Canvas("Controls")
        {
            new Button(icon: "map", name: "place", clicked: () => Show(After(Grounds.Places, place), edge)).At(Anchor.BottomRight, 28, 27),
            new Button(icon: "swap", name: "edge", clicked: () => Show(place, After(Enum.GetValues<BoardEdge>(), edge)))
                .At(Anchor.BottomRight, 128, 27),
        });

        void Show(string nextPlace, BoardEdge nextEdge) =>
            _ = scene.Game.Scenes.Load(nameof(GroundGallery), new GroundGallery(nextPlace, nextEdge));
    }

    private static T After<T>(IEnumerable<T> all, T one) =>
        all.SkipWhile(other => !Equals(other, one)).Skip(1).DefaultIfEmpty(all.First()).First();
}
