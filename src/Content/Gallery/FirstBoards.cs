namespace Pawnhollow.Content;

/// <summary>A board from a few lines of text, with everything that makes it look alive.</summary>
public sealed class FirstBoards : SceneTemplate
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", false)
        .Thing('K', "Leader").Thing('p', "white p").Thing('q', "white q").Thing('n', "white n").Thing('r', "white r").Thing('b', "white b")
        .Thing('#', "beach/rock-1");

    private const string Drawing = """
        ~~~~~~~....~
        ~~~~b.....q.
        ~~..........
        ~...K.p..n..
        ........#...
        ..r.........
        """;

    public override void Install(Container services)
    {
        BoardServices.Install(services);
        CameraSystem.Install(services);
    }

    public override void Build(Scene scene)
    {
        var plan = Legend.Read("Beach", Drawing) with { Rules = "World" };
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around(plan.Navigation));
        scene.Add(new Thing("Around", new Surroundings("beach") { Next = "lighthouse" }));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plan)) scene.Add(board);
    }
}
