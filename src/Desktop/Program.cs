using System.Diagnostics;
using Pawnhollow;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Desktop;
using Pawnhollow.Engine;
using SkiaSharp;

var ground = new SKColor(0xf9, 0xdf, 0xae);
var patienceToFollow = TimeSpan.FromSeconds(10);
var options = new StartOptions(args);
if (options.WantsHelp)
{
    StartupMessage.ShowInfo(options.Help);
    return 0;
}
if (options.Unknown is { } unknown)
{
    StartupMessage.ShowError($"Pawnhollow doesn't know \"{unknown}\".\n\n{options.Help}");
    return 2;
}
Exception? failure = null;
var firstScene = options.Scene;
var made = new Lazy<Game?>(MakeGame);
// The game is built while the window opens.
if (!options.OnlyFirstFrame) _ = Task.Run(() => made.Value);
using var window = OpenWindow();
if (window is null) return 1;
// Something is there at once; the pictures are loaded behind it.
window.Fill(ground);
if (options.OnlyFirstFrame) return StartTime.Print();

try
{
    using var game = made.Value;
    if (game is null) return 0;
    using var others = new SingleInstance(game);
    if (game.Services.Get<ServiceAddresses>().Fault is { } fault)
        window.Tell("Pawnhollow", StartupTexts.Get("services-file-unusable", ServiceAddresses.FileName) + "\n\n" + fault);
    Play(window, game);
    window.Close();
    if (failure is null) return 0;
    ExplainEnd(window);
    return 1;
}
catch (Exception exception)
{
    // Only what is caught lets the game end in good order, with everything saved.
    Console.Error.WriteLine(exception);
    ExplainEnd(window);
    return 1;
}

// Null when the child has opened the game twice, or a link has: then the first window comes to the front.
Game? MakeGame()
{
    for (var start = Stopwatch.GetTimestamp(); ;)
    {
        try
        {
            return new Game(new GameSettings
            {
                DataFolder = options.DataFolder,
                CacheFolder = options.CacheFolder,
                KeyFolder = StartOptions.UsualKeys(),
                Arguments = options.Others,
                Installers = [ShowFailures, FindServices, AllContent.Install, .. options.Parts, Begin],
            });
        }
        catch (DataFolderInUseException) when (Stopwatch.GetElapsedTime(start) < patienceToFollow)
        {
            // A game that doesn't hear is just closing, and this one follows it.
            if (SingleInstance.Call(options.DataFolder, options.Others.FirstOrDefault(DeepLinks.IsLink))) return null;
        }
    }
}

void Play(Window window, Game game)
{
#if DEBUG
    if (HotReload.AreWatched)
    {
        HotReload.Play(window, game, PlayOn);
        return;
    }
#endif
    new GameLoop(window, game).Run();
}

#if DEBUG
Game PlayOn(string? scene)
{
    failure = null;
    firstScene = scene ?? options.Scene;
    return MakeGame() ?? throw new InvalidOperationException("Another game has begun on the same data meanwhile.");
}
#endif

Window? OpenWindow()
{
    try
    {
        return new Window("Pawnhollow", options.Painter);
    }
    catch (SdlException exception)
    {
        StartupMessage.ShowError($"{StartupTexts.Get("start-failed-title")}\n\n{exception.Message}");
        return null;
    }
}

// Grown-ups read what to do; what has happened stands in the log.
void ExplainEnd(Window window)
{
    var support = made is { IsValueCreated: true, Value: { } game } ? game.Services.Get<ServiceAddresses>().Support : "";
    var help = support.Length > 0 ? "\n\n" + StartupTexts.Get("start-failed-help", support) : "";
    window.Tell(StartupTexts.Get("start-failed-title"), StartupTexts.Get("start-failed-text") + help);
}

void FindServices(Game game) => new BackendInstaller(options.Services).Install(game.Services);

static void ShowFailures(Game game) => game.Log.Written += line =>
{
    if (line.IsFailure) Console.Error.WriteLine(line.Message);
};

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
    game.Display.Background = ground;
    if (options.OnlyFirstScene) game.Scenes.SceneLoaded += scene => EndAfterDrawing(game, scene);
    if (options.OnlyFirstWalk) _ = FirstBoardBenchmark.Begin(game);
    if (options.ShowsGizmos) game.Scenes.SceneLoaded += BoardGizmos.ShowOn;
    _ = Open(game);
}

// The player may not sit before an empty window.
async Task Open(Game game)
{
    try
    {
        await game.Scenes.Load(firstScene);
    }
    catch (Exception exception) when (exception is not OperationCanceledException)
    {
        game.Log.Error(exception, $"The scene {firstScene}, with which the game begins");
        failure = exception;
        game.Quit();
    }
}
