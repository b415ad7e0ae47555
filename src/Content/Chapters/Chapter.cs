using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>
/// A chapter of the story: a row of boards through which the player walks with all its items. A chapter with events that belong to no
/// single object is a class of its own, which adds them in <see cref="Build"/>.
/// </summary>
public class Chapter : BoardScene
{
    private WorldMap map = null!;
    private GameObject progress = null!;

    /// <param name="map">A map file below the assets folder, such as "boards/beach.tmx".</param>
    /// <param name="landscape">The landscape around the boards.</param>
    public Chapter(string map, Landscape landscape) : base(map) => (Landscape, HasHud) = (landscape, true);

    /// <param name="world">The board that contains all others.</param>
    /// <param name="landscape">The landscape around the boards.</param>
    public Chapter(BoardDefinition world, Landscape landscape) : base(world) => (Landscape, HasHud) = (landscape, true);

    /// <summary>
    /// The icon on the map at gates that lead here, such as "map/to-beach". A second chapter in the same landscape needs its own.
    /// </summary>
    public string MapIcon { get => field ?? Landscape.MapIcon; init; }

    public override void Install(Container services)
    {
        base.Install(services);
        services.Bind(new BoardSequence());
        map = WorldMap.Install(services);
        services.Bind<BoardClipSounds>().As<IClipSoundPlayer>();
        services.Bind<ChessAnalyticsManager>();
        progress = ProgressSaving.Install(services);
        var start = Plans.SelectMany(plan => plan.SelfAndSubBoards).SelectMany(board => board.Objects)
            .FirstOrDefault(thing => thing.Template == BoardTemplates.Leader);
        if (WorldContext.Install(services) is { } context && start is not null) context.StartPosition = start.Cell.Centre;
    }

    public override void Build(Scene scene)
    {
        scene.Add(progress);
        var part = scene.Services.Find<WorldContext>();
        if (part is not null) scene.Add(new GameObject("World", part, new Saver(part.SaveGuid)));
        scene.Add(new GameObject("Music", new AudioPlayer
        {
            IsMusic = true,
            Sounds = [Landscape.Music],
            Volume = 0.5f,
            BreathSilence = 15,
            BreathSilenceVariance = 5,
        }));
        scene.Add(new GameObject("Ambience", new AudioPlayer { Sounds = [Landscape.Ambience], Volume = 0.5f }));
        base.Build(scene);
        // Start where the part of the story says, not where the map places the piece. A saved position is loaded later and overrides both.
        if (part is not null && scene.Find<BoardPiecePlayer>() is { } player) player.GameObject.WorldPosition = part.StartPosition;
        var world = scene.Find<Board>()!;
        scene.Add(MakeTouchArea(world));
        var sequence = scene.Services.Get<BoardSequence>();
        sequence.Boards = world.SubBoards;
        AddMap(scene, sequence);
        scene.Add(new GameObject("Trail", sequence, new HorizonProgress(Horizon), new Saver($"{Plans[0].Map}-trail")));
        scene.Add(new GameObject("Friends", new RestorePieceLoss()));
        scene.Add(new GameObject("Habits", new IdleAnimations()));
        scene.Add(new GameObject("Touches", new TouchFeedback()));
    }

    /// <summary>
    /// Creates a touch area behind all others. Whatever the player taps, a creature, the sea or the sky, the board receives the touch and
    /// chooses the nearest move.
    /// </summary>
    private static GameObject MakeTouchArea(Board board)
    {
        var area = new TouchArea(Area.Box(10_000, 10_000)) { Order = -3 };
        area.Pressed += touch => FindPlayed(board).Touch(touch.WorldStart, touch.Clicks);
        return new GameObject("Everywhere", area);
    }

    /// <summary>Returns the board that receives the touches. In a house, the player is on a board of its own.</summary>
    private static Board FindPlayed(Board world) =>
        world.GameObject.Scene.Find<BoardPiecePlayer>()?.GameObject.FindAbove<Board>()?.PlayBoard is { Interior: true } house ? house : world;

    /// <summary>Adds the map, whose markers are updated each time it opens.</summary>
    private void AddMap(Scene scene, BoardSequence sequence)
    {
        var markers = new MapMarkers();
        scene.Add(new GameObject("Signs", markers));
        scene.Add(WorldMap.MakeCamera([.. sequence.Boards.SelectMany(board => board.Navigation)]));
        scene.Add(map.GameObject);
        scene.Services.Get<GameHud>().Add(map);
        map.View.VisibleChanged += isOpen =>
        {
            sequence.IsMapOpen = isOpen;
            if (isOpen) markers.Refresh();
        };
    }
}
