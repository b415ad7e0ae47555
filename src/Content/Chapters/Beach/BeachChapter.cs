using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The first chapter: nine boards along a beach, from the octopus in its pool to the gate that stays shut.</summary>
public sealed class BeachChapter : SceneTemplate
{
    private const string Map = "boards/beach.tmx";

    private Thing banner = null!;
    private SaveSystem? saves;

    public override Task Prepare(Game game, IProgress<float> progress) => game.Display.Pictures.Load(BoardMarkers.Pictures);

    public override void Install(Container services)
    {
        banner = BattleBanner.Make();
        services.Bind(banner.Get<BattleViewSystem>());
        BoardServices.Install(services);
        CameraSystem.Install(services);
        services.Bind<BoardClipSounds>().As<IClipSounds>();
        if (services.Has<SaveSystem>()) return;
        services.Bind<ISaveSerializer>().From(new ForgetfulSaves());
        services.Bind(saves = new SaveSystem());
    }

    public override void Build(Scene scene)
    {
        var plans = BoardMap.Read(TiledMap.Load(Path.Combine(scene.Game.Settings.AssetsFolder, Map)));
        if (saves is not null) scene.Add(new Thing("Saves", saves));
        scene.Add(CameraSystem.MakeCamera(scene));
        foreach (var board in plans.SelectMany(plan => plan.SubBoards)) scene.Add(BoardCameras.Around(AllCells(board), board.Name));
        scene.Add(new Thing("Around", new Surroundings("beach") { Next = "lighthouse" }));
        foreach (var board in BoardBuilder.Build(scene.Game.Content, plans)) scene.Add(board);
        scene.Add(banner);
    }

    /// <summary>With those of the fight that lies on it.</summary>
    private static IEnumerable<Cell> AllCells(BoardPlan board) => board.Navigation.Concat(board.SubBoards.SelectMany(AllCells));
}
