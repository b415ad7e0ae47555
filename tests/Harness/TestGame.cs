using System.Diagnostics;
using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>
/// A game without a window, whose clock the test turns by hand. The same taps give the same frames. What it writes to its
/// log can be read; a test that expects no trouble ends with <see cref="ExpectNoFailures"/>.
/// </summary>
/// <example><code>
/// using var game = new TestGame(AllContent.Install);
/// game.Load("Beach");
/// game.Tap("play");
/// game.Until(() => king.Cell == new Cell(2, 2));
/// game.Save("first-step");
/// </code></example>
public sealed partial class TestGame : IDisposable
{
    private const double FrameTime = 1.0 / 60;

    /// <summary>Seconds of the wall clock after which nothing will come any more, however many tests share the machine.</summary>
    private const double Timeout = 120;

    /// <summary>
    /// How many frames the game gets at least for each second of patience, before a test gives up. On a machine that is very busy a second
    /// is too short for them.
    /// </summary>
    private const int FramesOfASecond = 100;

    private readonly List<LogEntry> lines = [];
    private readonly bool ownsFolder;

    /// <summary>With a folder of its own, gone at the end, or with one that outlives it, to try what was saved.</summary>
    public TestGame(params Action<Game>[] parts) : this(null, parts)
    {
    }

    public TestGame(string? folder, params Action<Game>[] parts) : this(folder, [], parts)
    {
    }

    /// <summary>The same, started with these words, such as a link, and with a calendar that outlives it.</summary>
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
            Installers = [game => game.Log.Written += Write, .. parts],
        });
    }

    public Game Game { get; }

    public string Folder { get; }

    /// <summary>What the game takes for the date and the hour.</summary>
    public TestTimeProvider TestTimeProvider { get; }

    /// <summary>What the log holds by now. Other threads of the game may write there at any moment.</summary>
    public IReadOnlyList<LogEntry> Lines
    {
        get
        {
            lock (lines) return [.. lines];
        }
    }

    /// <summary>
    /// Tells whether somebody outside, such as a server, is working for the game just now. No time of the game passes meanwhile, so it makes no
    /// difference how busy the machine is.
    /// </summary>
    public Func<bool>? IsServerBusy { get; set; }

    public IEnumerable<string> Failures => Lines.Where(line => line.IsFailure).Select(line => line.Message);

    /// <summary>What those who make the game are told of its use: each event, with its properties.</summary>
    public IEnumerable<string> Events => Lines.Select(line => line.Message.Split("Analytics Event: ")).Where(parts => parts.Length == 2)
        .Select(parts => parts[1]);

    /// <summary>Adds objects to the home of the game.</summary>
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

    /// <summary>Does something in the game, as if the game had done it.</summary>
    public void RunOnMainThread(Action action) => Game.InMainThread(action);

    /// <summary>Begins work of the game and does not wait for it.</summary>
    public Task Begin(Func<Task> work)
    {
        Task? task = null;
        RunOnMainThread(() => task = work());
        return task!;
    }

    /// <summary>Plays work of the game to its end, also when it loads something on other threads.</summary>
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

    /// <summary>Loads a scene by the name that content gives it, and plays its first frame.</summary>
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

    /// <summary>Lets seconds pass.</summary>
    public void Wait(double seconds) => Step((int)Math.Ceiling(seconds / FrameTime));

    /// <summary>Plays until it is so. Fails when it takes longer than it may, in seconds of the game's real time.</summary>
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
    /// Plays while somebody outside the game, such as a server or the disk, takes its time: up to so many seconds of the wall clock. On a machine
    /// that is too busy for the game they last longer, since whoever is outside has to share it, too.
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

    /// <summary>Takes the only failure out of the log, for a test that has caused it.</summary>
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
    /// Waits as long as somebody outside works for the game. A server that takes too long counts as silent from then on, and the game goes
    /// on as it would for a player.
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
        // What it loads ahead is read on other threads.
        WaitForExternal(() => scene!.IsCompleted);
        Step();
        return scene!.GetAwaiter().GetResult();
    }

    /// <summary>Says where the game is, what has failed and what it has told lately.</summary>
    private TimeoutException TooLong(double seconds, string what) => new($"""
        After {seconds} s in {Game.Scenes.Active?.Name ?? "no scene"} it was still not so: {what}
        {string.Join('\n', Failures)}
        The last lines of the log:
        {string.Join('\n', Lines.TakeLast(25).Select(line => $"{line.Kind}: {line.Message}"))}
        """);

    private void Write(LogEntry entry)
    {
        lock (lines) lines.Add(entry);
    }
}
