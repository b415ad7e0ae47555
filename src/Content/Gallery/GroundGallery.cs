namespace Pawnhollow.Content;

/// <summary>The ground of one place with all its transitions: shores, cliffs, fronts, paths, walls, shallow water and traces.</summary>
public sealed class GroundGallery(string place, BoardEdge edge = BoardEdge.Shore) : SceneTemplate
{
    /// <summary>Every way in which four squares can meet, with a path that turns in every direction.</summary>
    private const string Drawing = """
        ..tt~~.~~..~...
        .=.t~..~~~~~..~
        .=t..~.::~.....
        .=======:~.=##.
        .=..=..=..##.#.
        .=======.#####.
        .=..=..=.~~~.#.
        .ss.===..~~~...
        """;

    public override void Install(Container services)
    {
        BoardServices.Install(services);
        CameraSystem.Install(services);
    }

    public override void Build(Scene scene)
    {
        var ground = Grounds.Of(place)[0];
        var legend = new BoardLegend().Ground('.', ground).Ground('~', place + "/water", false).Ground('=', ground, over: place + "/path")
            .Ground(':', place + "/shallow").Ground('t', ground, over: place + "/track").Ground('s', ground, over: place + "/steps")
            .Thing('#', place + "/wall");
        var plan = legend.Read(place, Drawing) with { Edge = edge };
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around(plan.Navigation, always: true));
        scene.Add(new Thing("Around", new Surroundings(place) { OnLand = edge != BoardEdge.Shore }));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan)) scene.Add(board);
    }
}
