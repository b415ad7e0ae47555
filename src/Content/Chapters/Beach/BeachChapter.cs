using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The first chapter: nine boards along a beach, from the octopus in its pool to the gate that stays shut.</summary>
public sealed class BeachChapter : SceneTemplate
{
    private const string Map = "boards/beach.tmx";

    /// <summary>How many boards lead to the lighthouse that one sees on the horizon. Behind them one sees the meadow.</summary>
    private const int BoardsToLighthouse = 7;

    private IReadOnlyList<BoardPlan> plans = null!;
    private BoardTrail trail = null!;
    private Thing banner = null!;
    private PlayScreen screen = null!;
    private Progress progress = null!;
    private WorldContext world = null!;
    private WorldMap map = null!;

    public override Task Prepare(Game game, IProgress<float> progress) => Task.WhenAll(
        game.Display.Pictures.Load([.. BoardMarkers.Pictures, .. Surroundings.FirstSeen("beach")]),
        Task.Run(() => plans = BoardMap.Read(TiledMap.Load(Path.Combine(game.Settings.AssetsFolder, Map)))));

    public override void Install(Container services)
    {
        banner = BattleBanner.Install(services);
        services.Get<Display>().Breathe();
        screen = PlayScreen.Install(services);
        services.Get<Display>().Breathe();
        BoardServices.Install(services);
        CameraSystem.Install(services);
        services.Bind(trail = new BoardTrail());
        map = WorldMap.Install(services);
        services.Bind<BoardClipSounds>().As<IClipSounds>();
        progress = Progress.Install(services);
        world = WorldContext.Install(services, Worlds.Story, 0);
    }

    public override void Build(Scene scene)
    {
        scene.Add(progress.Thing);
        scene.Add(new Thing("World", world));
        scene.Add(CameraSystem.MakeCamera(scene));
        foreach (var board in plans.SelectMany(plan => plan.SubBoards)) scene.Add(BoardCameras.Around(AllCells(board), board.Name));
        scene.Add(new Thing("Music", new AudioPlayer { Sounds = ["music/beach"], Volume = 0.5f }));
        scene.Add(new Thing("Sea", new AudioPlayer { Sounds = ["ambience/beach"], Volume = 0.5f }));
        var around = new Surroundings("beach") { Next = "lighthouse" };
        scene.Add(new Thing("Around", around));
        scene.Game.Display.Breathe();
        var boards = BoardBuilder.Build(scene.Game.Content, plans);
        scene.Game.Display.Breathe();
        foreach (var board in boards) scene.Add(board);
        scene.Add(Everywhere(boards[0].Get<Board>()));
        trail.Boards = [.. boards.SelectMany(board => board.Get<Board>().SubBoards)];
        foreach (var battle in trail.Boards.SelectMany(board => board.SubBoards)) battle.Thing.Child("Cameras")!.Add(ViewOfFight(battle));
        trail.Changed += board => Pass(around, trail.Boards.ToList().IndexOf(board));
        trail.Changed += BringSwimmers;
        foreach (var gate in boards.SelectMany(board => board.AllBelow<KnockingGate>(asleepToo: true))) gate.Reached += screen.CelebrateEnd;
        var signs = AddMap(scene);
        scene.Add(screen.Thing);
        scene.Add(new Thing("Counters", new RestingCounters(screen, around)));
        scene.Add(new Thing("Trail", trail, new Saver("beach-trail")));
        scene.Add(new Thing("Signs", signs));
        scene.Add(new Thing("Habits", new Habits()));
        scene.Add(new Thing("Touches", new TouchRings()));
        scene.Add(banner);
    }

    /// <summary>The land on the horizon comes nearer with each board.</summary>
    private void Pass(Surroundings around, int board)
    {
        var (first, last) = board < BoardsToLighthouse ? (0, BoardsToLighthouse - 1) : (BoardsToLighthouse - 1, trail.Boards.Count - 1);
        around.Next = first == 0 ? "lighthouse" : "meadow";
        around.Nearness = (float)(board - first) / (last - first);
        around.Walked = board;
    }

    /// <summary>A child taps the octopus, the sea, the sky: the king always goes that way.</summary>
    private static Thing Everywhere(Board board)
    {
        var area = new TouchArea(Area.Box(10_000, 10_000)) { Order = -2 };
        area.Pressed += touch => board.Touch(touch.WorldPosition, touch.Clicks);
        return new Thing("Everywhere", area);
    }

    /// <summary>With signs that show how far the child has come by the time it opens.</summary>
    private MapSigns AddMap(Scene scene)
    {
        var signs = new MapSigns();
        scene.Add(WorldMap.MakeCamera([.. trail.Boards.SelectMany(board => board.Navigation)]));
        scene.Add(map.Thing);
        screen.Add(map, scene.Game.Content);
        map.View.VisibleChanged += isOpen =>
        {
            trail.IsSeenFromAfar = isOpen;
            if (isOpen) signs.Refresh();
        };
        return signs;
    }

    /// <summary>Whoever fell into the sea the last time is still there.</summary>
    private void BringSwimmers(Board first)
    {
        trail.Changed -= BringSwimmers;
        foreach (var sleeper in first.Thing.Scene.All<Sleeper>(asleepToo: true).Where(sleeper => !sleeper.Thing.Active).ToArray())
            first.Thing.Scene.Add(Swimmer.Make(default, sleeper.Water, true));
    }

    /// <summary>It shows the same as the view of the board around it, until it comes closer.</summary>
    private static Thing ViewOfFight(Board battle)
    {
        var view = BoardCameras.Around([.. battle.Parent!.Navigation, .. battle.Navigation], always: true);
        view.Get<VirtualCamera>().FrameMode = VirtualCameraFrameMode.Fix;
        return view;
    }

    /// <summary>With those of the fight that lies on it.</summary>
    private static IEnumerable<Cell> AllCells(BoardPlan board) => board.Navigation.Concat(board.SubBoards.SelectMany(AllCells));
}
