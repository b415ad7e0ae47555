#if DEBUG
using System.Collections.Concurrent;
using System.Reflection.Metadata;
using System.Runtime.CompilerServices;
using Pawnhollow.Desktop;
using Pawnhollow.Engine;

[assembly: MetadataUpdateHandler(typeof(HotReload))]

namespace Pawnhollow.Desktop;

/// <summary>
/// Shows what somebody changes while the game runs under "dotnet watch". That brings the new code into the program; texts, maps, drawings and
/// sounds are brought here. Then a new game goes on in the same window and the same scene, so that nobody remembers how anything was before.
/// </summary>
internal sealed class HotReload : IDisposable
{
    /// <summary>An editor saves a file in several steps.</summary>
    private static readonly TimeSpan TimeToSave = TimeSpan.FromSeconds(0.1);

    private readonly string source = FindAssets();
    private readonly ConcurrentDictionary<string, bool> changed = [];
    private readonly FileSystemWatcher watcher;
    private readonly Timer saved;
    private volatile Game? game;
    private volatile bool haveCome;

    private HotReload()
    {
        saved = new Timer(_ => BringFiles());
        watcher = new FileSystemWatcher(source) { IncludeSubdirectories = true };
        watcher.Changed += Note;
        watcher.Created += Note;
        watcher.Renamed += Note;
        watcher.EnableRaisingEvents = true;
        CodeChanged += PlayAnew;
    }

    private static event Action? CodeChanged;

    /// <summary>Whether "dotnet watch" has started the program.</summary>
    public static bool AreWatched => Environment.GetEnvironmentVariable("DOTNET_WATCH") == "1" && Directory.Exists(FindAssets());

    /// <summary>Plays until the window closes or the game wants to end.</summary>
    /// <param name="window">Stays open from one game to the next.</param>
    /// <param name="first">The game that is there already.</param>
    /// <param name="begin">Makes a game that begins in the scene of this name, or in the first one.</param>
    public static void Play(Window window, Game first, Func<string?, Game> begin)
    {
        using var reload = new HotReload();
        string? scene = null;
        for (var game = first; ;)
        {
            reload.game = game;
            new GameLoop(window, game).Run();
            scene = game.Scenes.Active?.Name ?? scene;
            // Without a scene there was a slip in what has changed, and the next change may mend it.
            while (!reload.haveCome && game.Scenes.Active is null && !window.IsClosed)
            {
                Window.Wait(TimeToSave.TotalSeconds);
                window.Listen();
            }
            if (!reload.haveCome || window.IsClosed) return;
            reload.haveCome = false;
            game.Dispose();
            game = begin(scene);
        }
    }

    /// <summary>Called by the runtime when it has new code.</summary>
    public static unsafe void UpdateApplication(Type[]? types)
    {
        // What is set once for all, such as the colours of a landscape, would stay as it was. Invoke would run it a first time only.
        foreach (var type in types ?? [])
        {
            if (type is { ContainsGenericParameters: false, TypeInitializer: { } initializer })
                ((delegate*<void>)initializer.MethodHandle.GetFunctionPointer())();
        }
        CodeChanged?.Invoke();
    }

    public void Dispose()
    {
        CodeChanged -= PlayAnew;
        watcher.Dispose();
        saved.Dispose();
    }

    private static string FindAssets([CallerFilePath] string here = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "..", "Content", "assets"));

    private void Note(object sender, FileSystemEventArgs happened)
    {
        changed[happened.FullPath] = true;
        saved.Change(TimeToSave, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Copies them to where the game reads them, as a build would do.</summary>
    private void BringFiles()
    {
        var hasBrought = false;
        foreach (var file in changed.Keys)
        {
            if (!changed.TryRemove(file, out _) || !File.Exists(file)) continue;
            var copy = Path.Combine(AppContext.BaseDirectory, "assets", Path.GetRelativePath(source, file));
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy, true);
                hasBrought = true;
            }
            catch (IOException)
            {
                // The editor is still at it.
                Note(this, new FileSystemEventArgs(WatcherChangeTypes.Changed, Path.GetDirectoryName(file)!, Path.GetFileName(file)));
            }
        }
        if (hasBrought) PlayAnew();
    }

    private void PlayAnew()
    {
        haveCome = true;
        game?.Quit();
    }
}
#endif
