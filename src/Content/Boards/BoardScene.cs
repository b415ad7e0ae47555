using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>
/// A scene with boards, their cameras, the landscape around them and the banner of their battles. Galleries and tests load it directly; a
/// <see cref="Chapter"/> adds what the story needs.
/// </summary>
public class BoardScene : SceneTemplate, IBoardPreviewSource
{
    private readonly string? map;

    public BoardScene(params IReadOnlyList<BoardDefinition> plans) => Plans = plans;

    /// <param name="map">A map file below the assets folder, such as "boards/beach.tmx".</param>
    public BoardScene(string map) => this.map = map;

    public Landscape Landscape { get; init; } = Beach.Landscape;

    public (SKColor Light, SKColor Dark) Squares => Landscape.Squares;

    /// <summary>The landmarks on the horizon, in the order in which the story leads there.</summary>
    public IReadOnlyList<Landmark> Horizon { get => field ?? [new(Landscape.Horizon)]; init; }

    /// <summary>Whether the scene has the HUD with coins, pieces and bag.</summary>
    public bool HasHud { get; init; }

    protected IReadOnlyList<BoardDefinition> Plans { get; private set; } = [];

    public override Task Prepare(Game game, IProgress<float> progress) => Task.WhenAll(
        game.Display.Pictures.Load([.. BoardMarkers.Pictures, .. Surroundings.PreloadedPictures(Landscape.Name)]),
        game.RunInBackground(() => Plans = ReadPlans(game.Settings.AssetsFolder)));

    public IReadOnlyList<BoardDefinition> ReadPlans(string assetsFolder) =>
        map is null ? Plans : BoardMapReader.Read(TiledMap.Load(Path.Combine(assetsFolder, map)));

    public override void Install(Container services)
    {
        var display = services.Get<Display>();
        BattleBanner.Install(services);
        display.RefreshCover();
        if (HasHud) GameHud.Install(services);
        display.RefreshCover();
        BoardServices.Install(services);
        CameraSystem.Install(services);
        var isInWater = Plans.SelectMany(plan => plan.PlayableBoards).Any(board => board.Edge == BoardEdge.Shore);
        services.Bind(new Surroundings(Landscape.Name) { OnLand = !isInWater, Next = Horizon.FirstOrDefault()?.Name });
    }

    public override void Build(Scene scene)
    {
        scene.Add(CameraSystem.MakeCamera(scene));
        var objects = Plans.SelectMany(plan => plan.SelfAndSubBoards).SelectMany(board => board.Objects);
        // Only the player's piece switches cameras on and off. Without one, all are always on.
        var isPlayed = objects.Any(thing => thing.Template == BoardTemplates.Leader);
        var playableBoards = Plans.SelectMany(plan => plan.PlayableBoards).ToArray();
        // Inside a house, the player sees only the house, so it has a camera of its own.
        var houses = playableBoards.SelectMany(board => board.SelfAndSubBoards.Skip(1)).Where(one => one.Interior).ToArray();
        var boards = playableBoards.Select(board => (board.Name, board.SelfAndSubBoards.Except(houses).SelectMany(one => one.Navigation).ToHashSet()));
        foreach (var view in BoardCameras.Along(boards, always: !isPlayed)) scene.Add(view);
        foreach (var house in houses) scene.Add(BoardCameras.Around(house.Navigation, house.Name, always: !isPlayed));
        scene.Add(new GameObject("Around", scene.Services.Get<Surroundings>()));
        scene.Game.Display.RefreshCover();
        var built = BoardBuilder.Build(scene.Game.Content, Plans);
        scene.Game.Display.RefreshCover();
        foreach (var board in built) scene.Add(board);
        if (HasHud) scene.Add(scene.Services.Get<GameHud>().GameObject);
        scene.Add(scene.Services.Get<BattleViewSystem>().GameObject);
    }
}
