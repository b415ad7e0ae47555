using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// A game without a window. The test steps its clock, so the same taps always give the same frames. The log is recorded; a test that
/// expects no errors ends with <see cref="ExpectNoFailures"/>.
/// </summary>
/// <example><code>
/// using var game = new TestGame(AllContent.Install);
/// game.Load("Beach");
/// game.Tap("play");
/// game.Until(() => king.Cell == new Cell(2, 2));
/// game.SavePicture("first-step");
/// </code></example>
public sealed partial class TestGame : IDisposable
{
    private const double FrameTime = 1.0 / 60;

    /// <summary>Timeout for servers, disk and loading, in seconds of real time. It is long because many tests share the machine.</summary>
    private const double Timeout = 120;

    /// <summary>
    /// Minimum number of frames, for each second of a timeout, before the test fails. On a very busy machine the timeout may end after
    /// only a few frames.
    /// </summary>
    private const int FramesOfASecond = 100;

    private readonly List<LogEntry> lines = [];
    private readonly bool ownsFolder;

    /// <summary>
    /// Uses a temporary data folder, which <see cref="Dispose"/> deletes. The other constructors accept a folder that is kept, to test
    /// saved data.
    /// </summary>
    public TestGame(params Action<Game>[] parts) : this(null, parts)
    {
    }

    public TestGame(string? folder, params Action<Game>[] parts) : this(folder, [], parts)
    {
    }

    /// <summary>Also takes command-line arguments, such as a link, and a clock that can be shared by several starts.</summary>
    public TestGame(string? folder, IReadOnlyList<string> arguments, Action<Game>[] parts, TestTimeProvider? testTimeProvider = null)
    {
        TestTimeProvider = testTimeProvider ?? new TestTimeProvider();
        ownsFolder = folder is null;
        Folder = folder ?? Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        Game = new Game(new GameSettings
        {
            DataFolder = Folder,
            Arguments = arguments,
            Calendar = TestTimeProvider,
            CacheFolder = Path.Combine(AppContext.BaseDirectory, "cache"),
            KeyFolder = Path.Combine(AppContext.BaseDirectory, "keys"),
            Seed = 1,
            RunsSynchronously = true,
            Language = CultureInfo.GetCultureInfo("en"),
            Installers = [game => game.Log.Written += Write, UseGameTheme, .. parts],
        });
    }

    public Game Game { get; }

    public string Folder { get; }

    /// <summary>The clock from which the game reads date and time.</summary>
    public TestTimeProvider TestTimeProvider { get; }

    /// <summary>A copy of the log. Other threads of the game may write to the log at any moment.</summary>
    public IReadOnlyList<LogEntry> Lines
    {
        get
        {
            lock (lines) return [.. lines];
        }
    }

    /// <summary>
    /// Returns true while a server or another external process is busy. Game time stands still meanwhile, so slow machines don't change
    /// test results.
    /// </summary>
    public Func<bool>? IsServerBusy { get; set; }

    public IEnumerable<string> Failures => Lines.Where(line => line.IsFailure).Select(line => line.Message);

    /// <summary>The analytics events in the log, each with its properties.</summary>
    public IEnumerable<string> Events => Lines.Select(line => line.Message.Split("Analytics Event: ")).Where(parts => parts.Length == 2)
        .Select(parts => parts[1]);

    /// <summary>Adds an object to the persistent scene.</summary>
    public GameObject Add(GameObject gameObject)
    {
        Game.InMainThread(() => Game.Scenes.PersistentScene.Add(gameObject));
        return gameObject;
    }

    public T Add<T>(T component) where T : Component
    {
        Add(component is Element ? component.GameObject : new GameObject(typeof(T).Name, component));
        return component;
    }

    /// <summary>Runs an action on the game's main thread.</summary>
    public void RunOnMainThread(Action action) => Game.InMainThread(action);

    /// <summary>Starts asynchronous work on the main thread without waiting for it.</summary>
    public Task Begin(Func<Task> work)
    {
        Task? task = null;
        RunOnMainThread(() => task = work());
        return task!;
    }

    /// <summary>Steps the game until the work is complete, including loading on other threads. Rethrows its exception.</summary>
    public void RunToEnd(Func<Task> work, double within = Timeout)
    {
        var task = Begin(work);
        WaitForExternal(() => task.IsCompleted, within);
        task.GetAwaiter().GetResult();
    }

    public T RunToEnd<T>(Func<Task<T>> work, double within = Timeout)
    {
        T result = default!;
        RunToEnd(async () => { result = await work(); }, within);
        return result;
    }

    /// <summary>Loads a scene by its name in the content and plays its first frame.</summary>
    public Scene Load(string name, SceneLoadOptions? how = null) => Loaded(() => Game.Scenes.Load(name, how));

    public Scene Load(SceneTemplate template, SceneLoadOptions? how = null) =>
        Loaded(() => Game.Scenes.Load(template.GetType().Name, template, how));

    public void Step(int frames = 1, double seconds = FrameTime)
    {
        for (var i = 0; i < frames; i++)
        {
            LetServe();
            TestTimeProvider.Step(seconds);
            Game.Step(seconds);
        }
    }

    /// <summary>Steps the game for this many seconds of game time.</summary>
    public void Wait(double seconds) => Step((int)Math.Ceiling(seconds / FrameTime));

    /// <summary>
    /// Steps the game until the condition is true. Throws after <paramref name="within"/> seconds of <c>Clock.RealTime</c>.
    /// </summary>
    public void Until(Func<bool> condition, double within = 10,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var end = Game.Clock.RealTime + within;
        while (!condition())
        {
            if (Game.Clock.RealTime >= end) throw TooLong(within, what);
            Step();
        }
    }

    /// <summary>
    /// Steps the game until an external process, such as a server or the disk, has made the condition true. Throws after <paramref
    /// name="within"/> seconds of real time; on a busy machine later, because the external process is slowed down, too.
    /// </summary>
    public void WaitForExternal(Func<bool> condition, double within = Timeout,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var start = Stopwatch.GetTimestamp();
        for (var frames = 0; !condition(); frames++)
        {
            if (frames > within * FramesOfASecond && Stopwatch.GetElapsedTime(start).TotalSeconds > within) throw TooLong(within, what);
            Thread.Sleep(1);
            Step();
        }
    }

    public void ExpectNoFailures()
    {
        if (Failures.Any())
            throw new InvalidOperationException("The log holds failures:\n" + string.Join("\n", Lines.Where(line => line.IsFailure)));
    }

    /// <summary>Removes the only failure from the log and returns its message, for a test that caused it on purpose.</summary>
    public string TakeSingleError()
    {
        lock (lines)
        {
            var failure = lines.Single(line => line.IsFailure);
            lines.Remove(failure);
            return failure.Message;
        }
    }

    public void Dispose()
    {
        Game.Dispose();
        if (ownsFolder) Directory.Delete(Folder, true);
    }

    /// <summary>
    /// Waits while <see cref="IsServerBusy"/> returns true. After the timeout the server counts as silent from then on, and the game
    /// continues as it would for a player.
    /// </summary>
    private void LetServe()
    {
        var start = Stopwatch.GetTimestamp();
        while (IsServerBusy?.Invoke() == true)
        {
            Thread.Sleep(1);
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > Timeout) IsServerBusy = null;
        }
    }

    private Scene Loaded(Func<Routine<Scene>> load)
    {
        Task<Scene>? scene = null;
        RunOnMainThread(() => scene = load().AsTask());
        // Preloaded assets are read on other threads.
        WaitForExternal(() => scene!.IsCompleted);
        Step();
        return scene!.GetAwaiter().GetResult();
    }

    /// <summary>Describes a timeout with the active scene, all failures and the end of the log.</summary>
    private TimeoutException TooLong(double seconds, string what) => new($"""
        After {seconds} s in {Game.Scenes.Active?.Name ?? "no scene"} it was still not so: {what}
        {string.Join('\n', Failures)}
        The last lines of the log:
        {string.Join('\n', Lines.TakeLast(25).Select(line => $"{line.Kind}: {line.Message}"))}
        """);

    /// <summary>Uses the fonts and clips of the game, for tests that install only parts of its content.</summary>
    private static void UseGameTheme(Game game)
    {
        (game.Theme.Font, game.Theme.TextFont) = ("HollowRound-Bold", "HollowRound-Medium");
        game.PuppetRigs.SharedClips = ["things/clips", "pieces/clips"];
    }

    private void Write(LogEntry entry)
    {
        lock (lines) lines.Add(entry);
    }
}
