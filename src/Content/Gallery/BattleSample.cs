namespace Pawnhollow.Content;

/// <summary>A small beach with fields on which one can fight at once.</summary>
public abstract class BattleSample : SceneTemplate
{
    private Thing banner = null!;

    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(BoardMarkers.Pictures);

    public override void Install(Container services)
    {
        banner = BattleBanner.Install(services);
        BoardServices.Install(services);
        CameraSystem.Install(services);
    }

    /// <summary>Adds the beach and the fields that lie on it.</summary>
    protected void Build(Scene scene, BoardPlan beach, params BoardPlan[] fields)
    {
        scene.Add(CameraSystem.MakeCamera(scene));
        scene.Add(BoardCameras.Around([.. beach.Navigation, .. fields.SelectMany(field => field.Navigation)]));
        scene.Add(new Thing("Around", new Surroundings("beach") { Next = "lighthouse" }));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, beach.With(fields))) scene.Add(board);
        scene.Add(banner);
    }
}
