using System.Diagnostics;
using Pawnhollow;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Desktop;
using SkiaSharp;

var background = new SKColor(0xf9, 0xdf, 0xae);
var dataFolderTimeout = TimeSpan.FromSeconds(10);
if (!Directory.Exists(Path.Combine(AppContext.BaseDirectory, "assets")))
{
    StartupMessage.ShowMissingFolder();
    return 1;
}
var options = new StartOptions(args);
if (options.WantsHelp)
{
    StartupMessage.ShowInfo(options.Help);
    return 0;
}
if (options.Unknown is { } unknown)
{
    StartupMessage.ShowError($"Unknown option: {unknown}\n\n{options.Help}");
    return 2;
}
Exception? failure = null;
var support = "";
var firstScene = options.Scene;
var lazyGame = new Lazy<Game?>(CreateGame);
// Create the game while the window opens.
if (!options.OnlyFirstFrame) _ = Task.Run(() => lazyGame.Value);
using var window = OpenWindow();
if (window is null) return 1;
if (options.OnlyFirstFrame) return StartTime.Print();

try
{
    using var game = lazyGame.Value;
    if (game is null) return 0;
    using var others = new SingleInstance(game);
    if (game.Services.Get<ServiceAddresses>().Fault is { } fault)
        window.ShowWarning("Pawnhollow", StartupTexts.Get("StartFailure.ServicesFile", ServiceAddresses.FileName) + "\n\n" + fault);
    Play(window, game);
    window.Close();
    if (failure is null) return 0;
    ExplainEnd(window);
    return 1;
}
catch (Exception exception)
{
    // Catch everything: after an unhandled exception the game would not be disposed and not be saved.
    Console.Error.WriteLine(exception);
    ExplainEnd(window, exception is DataFolderInUseException ? "StartFailure.InUse" : "StartFailure.Message");
    return 1;
}

// Returns null if the game is already running with this data folder: then its window comes to the front.
Game? CreateGame()
{
    for (var start = Stopwatch.GetTimestamp(); ;)
    {
        try
        {
            return new Game(new GameSettings
            {
                DataFolder = options.DataFolder,
                CacheFolder = options.CacheFolder,
                KeyFolder = StartOptions.FindDefaultKeyFolder(),
                Arguments = options.Others,
                Installers = [ShowFailures, FindServices, AllContent.Install, .. options.Installers, Begin],
            });
        }
        catch (DataFolderInUseException) when (Stopwatch.GetElapsedTime(start) < dataFolderTimeout)
        {
            // If the other instance does not respond, it is closing. Try again until it has released the folder.
            if (SingleInstance.Call(options.DataFolder, options.Others.FirstOrDefault(DeepLinks.IsLink))) return null;
        }
    }
}

void Play(Window window, Game game)
{
#if DEBUG
    if (HotReload.IsWatching)
    {
        HotReload.Play(window, game, CreateNextGame);
        return;
    }
#endif
    new GameLoop(window, game).Run();
}

#if DEBUG
Game CreateNextGame(string? scene)
{
    failure = null;
    firstScene = scene ?? options.Scene;
    return CreateGame() ?? throw new InvalidOperationException("Another instance has started with the same data folder.");
}
#endif

Window? OpenWindow()
{
    try
    {
        var opened = new Window("Pawnhollow", options.Renderer);
        // Show a plain background at once, before the pictures are loaded.
        opened.Fill(background);
        return opened;
    }
    catch (SdlException exception)
    {
        StartupMessage.ShowError($"{StartupTexts.Get("StartFailure.Title")}\n\n{exception.Message}");
        return null;
    }
    catch (Exception exception) when (exception.GetBaseException() is DllNotFoundException)
    {
        // Virus scanners may remove a library of a program that is not signed.
        Console.Error.WriteLine(exception);
        StartupMessage.ShowMissingFolder();
        return null;
    }
}

// Tells adults what to do. The details are in the log.
void ExplainEnd(Window window, string message = "StartFailure.Message")
{
    var help = support.Length > 0 ? "\n\n" + StartupTexts.Get("StartFailure.Help", support) : "";
    window.ShowWarning(StartupTexts.Get("StartFailure.Title"), StartupTexts.Get(message) + help);
}

void FindServices(Game game)
{
    new BackendInstaller(options.Services).Install(game.Services);
    // Remember it for the message of a start that fails later.
    support = game.Services.Get<ServiceAddresses>().Support;
}

static void ShowFailures(Game game) => game.Log.Follow(line =>
{
    if (line.IsFailure) Console.Error.WriteLine(line.Message);
});

static void EndAfterDrawing(Game game, Scene scene)
{
    if (!scene.IsContext) game.Display.DrawDebugOverlay += _ => EndAfterPrinting(game);
}

static void EndAfterPrinting(Game game)
{
    StartTime.Print();
    game.Quit();
}

void Begin(Game game)
{
    game.Display.Background = background;
    if (options.OnlyFirstScene) game.Scenes.SceneLoaded += scene => EndAfterDrawing(game, scene);
    if (options.RunsFirstBoardBenchmark) _ = FirstBoardBenchmark.Begin(game);
    if (options.ShowsGizmos) game.Scenes.SceneLoaded += BoardGizmos.ShowOn;
    _ = Open(game);
}

// Loads the first scene. Quits if that fails, so that the player is not left with an empty window.
async Task Open(Game game)
{
    try
    {
        await game.Scenes.Load(firstScene);
    }
    catch (Exception exception) when (exception is not OperationCanceledException)
    {
        game.Log.Error(exception, $"Loading the first scene {firstScene} failed. The game closes");
        failure = exception;
        game.Quit();
    }
}
