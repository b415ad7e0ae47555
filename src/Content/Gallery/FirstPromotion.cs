namespace Pawnhollow.Content;

/// <summary>A battle in which a pawn is two squares away from becoming a queen.</summary>
public sealed class FirstPromotion : SceneTemplate
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
        .Thing('K', "Leader").Thing('#', "beach/rock-1")
        .Thing('M', "black k").Thing('P', "black p").Thing('k', "white k").Thing('+', "Promotion");

    private Thing banner = null!;

    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(BoardMarkers.Pictures);

    public override void Install(Container services)
    {
        banner = BattleBanner.Install(services);
        BoardServices.Install(services);
        CameraSystem.Install(services);
    }

    public override void Build(Scene scene)
    {
        var beach = Legend.Read("Beach", "~..\n...\n.K.\n~..") with { Rules = "World" };
        var battle = Legend.Read("Battle", ".+..k\n.....\n.P...\n.M..#", new Cell(3, 0)) with { Rules = "Battle" };
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around([.. beach.Navigation, .. battle.Navigation]));
        scene.Add(new Thing("Around", new Surroundings("beach")));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, beach.With(battle))) scene.Add(board);
        scene.Add(banner);
    }
}
