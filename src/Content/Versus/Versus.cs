/*
 * Assembles the scene for a whole chess match out of parts that are written elsewhere. Prepare
 * loads pictures and music, Install binds the objects that the match shares, and Build takes many
 * of them out of the container again and places them in the scene. Build therefore depends on the
 * bindings of Install. The settings, the controller and the board view are single instances,
 * through which the banners, the setup screen and the hints see the same match.
 */
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The scene of whole chess matches, against a rival or a second player on the same screen.</summary>
public sealed class Versus : SceneTemplate
{
    /// <summary>The cells on which the pieces stand. The arena draws them.</summary>
    private static readonly BoardDefinition Squares = new("Match")
    {
        Map = "Match",
        Navigation = [.. Enumerable.Range(0, 64).Select(square => new Cell(square % 8, square / 8))],
    };

    /// <summary>The board with the heads of the last row. Beside it, the players would cover a speech bubble.</summary>
    private static readonly SKRect BubbleArea = new(0, -1, 8, 8.2f);

    /// <summary>
    /// Loads pictures and music side by side; the task ends when both are done, and fails if either
    /// does.
    /// </summary>
    public override Task Prepare(Game game, IProgress<float> progress) => Task.WhenAll(
        game.Display.Pictures.Load([.. BoardMarkers.Pictures, .. ArenaBackground.FirstSeen("beach")]), MatchSetupScreen.LoadMusic(game));

    public override void Install(Container services)
    {
        var content = services.Get<Catalogue>();
        var items = content.Get<ItemDataBase>("Items");
        var progress = services.Get<ProfileStatusManager>();
        var outfits = OwnedOutfits.Of(progress.Status, items, (Outfit)content.Get<Item>("outfit-royal"), services.Get<Log>());
        // The saved outfit is looked up by name among the owned ones. If none matches, the first
        // is taken, so the list must not be empty.
        services.Bind(new MultiplayerSettings([.. MatchDefinitions.GetRivals(items)], [.. MatchDefinitions.GetArenas(items)], outfits,
            outfits.FirstOrDefault(outfit => outfit.Name == progress.Status.CurrentOutfit) ?? outfits[0]));
        services.Bind(new BoardClipSounds(services.Get<Game>()));
        services.Bind<ArenaClipSounds>().As<IClipSoundPlayer>();
        services.Bind(new MultiplayerController());
        services.Bind(new MultiplayerBoard { Sparks = Effects.Sparks });
        services.Bind(new ArenaBoard());
        services.Bind(new ArenaScenery());
        services.Bind(new MatchCamera());
        services.Bind(new PromotionController());
        services.Bind(new NextPlayerView());
        services.Bind(new CheckHighlightController());
        services.Bind(new FinalPositionView());
        services.Bind(new HumanVsHumanPlayStyle());
        services.Bind(BoardMarkers.Match);
    }

    public override void Build(Scene scene)
    {
        var services = scene.Services;
        var match = services.Get<MultiplayerController>();
        scene.Add(new GameObject("Camera", new Camera(), services.Get<MatchCamera>()));
        scene.Add(new GameObject("Land", services.Get<ArenaScenery>()));
        scene.Add(new GameObject("Sheet", services.Get<ArenaBoard>()));
        // Squares numbers its cells row by row, so square 10 becomes cell (2, 1). The loop body
        // adds the same bound instances on each pass and thus counts on a single board.
        foreach (var board in BoardBuilder.Build(scene.Game.Content, Squares))
        {
            board.Add(services.Get<MultiplayerBoard>());
            board.Add(new GameObject("Last move", new BoardCellHighlighter(), new LastMoveHighlightController()));
            // SKRect takes left, top, right and bottom, so BubbleArea is 8 cells wide and 9.2
            // high, from -1 to 8.2.
            board.Add(new GameObject("Check", new BoardCellHighlighter(), new BattleAnnouncer { Area = BubbleArea }, BoardRules.MakeAnnouncerTexts(),
                new BattlePieceSelector { Tile = BoardMarkers.Selectable }, services.Get<CheckHighlightController>()));
            scene.Add(board);
        }
        // The menu button and the setup screen need this controller, which in turn needs both of
        // them. Their lambdas read the variable only when called, so it can be filled in below.
        StartGameController start = null!;
        var play = new Group("Play")
        {
            new TeamBannerView(isWhite: true),
            new TeamBannerView(isWhite: false),
            services.Get<PromotionController>(),
            services.Get<NextPlayerView>(),
            services.Get<FinalPositionView>(),
            MatchMenu.MakeButton(() => start.OpenMenu()),
        };
        var screen = new MatchSetupScreen(services.Get<MultiplayerSettings>(), start: () => start.StartGame(), leave: () => start.GoHome());
        var around = new ArenaView();
        start = new StartGameController { SetupScreen = screen, Play = play, Arena = around };
        scene.Add(new Canvas("Around", -1) { around });
        scene.Add(new Canvas("Versus") { play, screen });
        // Gives a hint only while no move is running, a position exists and a human is to move;
        // during a rival's turn the result is null.
        scene.Add(HintSystem.Make(() => match is { IsMoving: false, Board: { } position, CurrentPlayer: HumanPlayerController player }
            ? player.FindHint(position) : null));
        scene.Add(HintSystem.MakeForButtons());
        var tests = new MultiplayerDebugSystem(start);
        // Unlike the lambdas above, start.Escape is bound to its object right here, so this must
        // stay after the assignment of start.
        scene.Add(new GameObject("Match", match, services.Get<HumanVsHumanPlayStyle>(), start,
            tests, new Debugger("Match", "match", () => new MultiplayerDebugMenu(tests)) { DisplayPriority = 95 },
            new MatchSounds(), new GameAnalyticsController(), new KeyHandler(Key.Escape, start.Escape)));
    }
}
