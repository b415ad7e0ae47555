#if DEBUG
using System.Collections.Concurrent;
using System.Reflection.Metadata;
using System.Runtime.CompilerServices;
using Pawnhollow.Desktop;

[assembly: MetadataUpdateHandler(typeof(HotReload))]

namespace Pawnhollow.Desktop;

/// <summary>
/// Applies changes while the game runs under "dotnet watch". The runtime updates the code; this class copies changed assets. Then a new
/// game starts in the same window and scene, so that no old state remains.
/// </summary>
internal sealed class HotReload : IDisposable
{
    /// <summary>Delay before changed files are copied, because editors save a file in several steps.</summary>
    private static readonly TimeSpan SaveDelay = TimeSpan.FromSeconds(0.1);

    private readonly string source = FindAssets();
    private readonly ConcurrentDictionary<string, bool> changed = [];
    private readonly FileSystemWatcher watcher;
    private readonly Timer copyTimer;
    private volatile Game? game;
    private volatile bool hasChanges;

    private HotReload()
    {
        copyTimer = new Timer(_ => CopyChangedFiles());
        watcher = new FileSystemWatcher(source) { IncludeSubdirectories = true };
        watcher.Changed += OnFileChanged;
        watcher.Created += OnFileChanged;
        watcher.Renamed += OnFileChanged;
        watcher.EnableRaisingEvents = true;
        CodeChanged += RestartGame;
    }

    private static event Action? CodeChanged;

    /// <summary>Whether the program was started by "dotnet watch" and the assets' source folder exists.</summary>
    public static bool IsWatching => Environment.GetEnvironmentVariable("DOTNET_WATCH") == "1" && Directory.Exists(FindAssets());

    /// <summary>Runs the game, and a new one after each change, until the window closes or the game quits.</summary>
    /// <param name="window">The window, shared by all games.</param>
    /// <param name="first">The first game.</param>
    /// <param name="createGame">Creates a game that starts in the given scene, or in the first one if null.</param>
    public static void Play(Window window, Game first, Func<string?, Game> createGame)
    {
        using var reload = new HotReload();
        string? scene = null;
        for (var game = first; ;)
        {
            reload.game = game;
            new GameLoop(window, game).Run();
            scene = game.Scenes.Active?.Name ?? scene;
            // No scene could be loaded, so the last change was probably faulty. Wait for the next one.
            while (!reload.hasChanges && game.Scenes.Active is null && !window.IsClosed)
            {
                Window.Wait(SaveDelay.TotalSeconds);
                window.ProcessEvents();
            }
            if (!reload.hasChanges || window.IsClosed) return;
            reload.hasChanges = false;
            game.Dispose();
            game = createGame(scene);
        }
    }

    /// <summary>Called by the runtime after it has updated the code.</summary>
    public static unsafe void UpdateApplication(Type[]? types)
    {
        // Run static initializers again, or static data such as the colours of a landscape would keep its old values. Invoke would run them
        // only once.
        foreach (var type in types ?? [])
        {
            if (type is { ContainsGenericParameters: false, TypeInitializer: { } initializer })
                ((delegate*<void>)initializer.MethodHandle.GetFunctionPointer())();
        }
        CodeChanged?.Invoke();
    }

    public void Dispose()
    {
        CodeChanged -= RestartGame;
        watcher.Dispose();
        copyTimer.Dispose();
    }

    private static string FindAssets([CallerFilePath] string here = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "..", "Content", "assets"));

    private void OnFileChanged(object sender, FileSystemEventArgs change)
    {
        changed[change.FullPath] = true;
        copyTimer.Change(SaveDelay, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Copies changed files to the folder from which the game reads them, as a build does.</summary>
    private void CopyChangedFiles()
    {
        var hasCopied = false;
        foreach (var file in changed.Keys)
        {
            if (!changed.TryRemove(file, out _) || !File.Exists(file)) continue;
            var copy = Path.Combine(AppContext.BaseDirectory, "assets", Path.GetRelativePath(source, file));
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy, true);
                hasCopied = true;
            }
            catch (IOException)
            {
                // The editor is still writing the file. Try again later.
                OnFileChanged(this, new FileSystemEventArgs(WatcherChangeTypes.Changed, Path.GetDirectoryName(file)!, Path.GetFileName(file)));
            }
        }
        if (hasCopied) RestartGame();
    }

    private void RestartGame()
    {
        hasChanges = true;
        game?.Quit();
    }
}
#endif
