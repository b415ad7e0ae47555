#if GALLERIES
using Pawnhollow.Galleries;
#endif

namespace Pawnhollow.Desktop;

/// <summary>Options from the command line.</summary>
internal sealed class StartOptions
{
    private readonly ArgumentReader arguments;

    public StartOptions(string[] commandLine)
    {
        arguments = new ArgumentReader(commandLine);
        var isSchool = arguments.Has("--school", "start the school edition, with pupils, teachers and classes");
        var isFamily = arguments.Has("--family", "start the family edition, with one account for several games");
        var scene = arguments.Find("--scene", "NAME", "start with this scene, such as BeachChapter");
        Product = Product.Of(scene ?? "") ?? (isSchool ? Product.School : isFamily ? Product.Family : Product.OfThisProgram);
        DataFolder = arguments.Find("--data", "FOLDER", "folder for saves and settings") ?? GetDefaultDataFolder(Product.Folder);
        CacheFolder = arguments.Find("--cache", "FOLDER", "folder for caches") ?? GetDefaultCacheFolder();
        Services = arguments.Find("--services", "FILE", "file with the service addresses (default: services.json beside the program)");
        if (arguments.Has("--draw-on-card", "render with the GPU, even if it is emulated")) Renderer = RendererOption.Gpu;
        if (arguments.Has("--draw-on-processor", "render with the CPU")) Renderer = RendererOption.Software;
        IsTester = arguments.Has(TesterMode.Argument, "show the debug menu at the left edge");
        Scene = scene ?? Product.FirstScene;
        Installers = IsTester ? [.. Product.Installers, TesterMode.Install] : Product.Installers;
#if GALLERIES
        if (IsTester || scene is not null) Installers = [.. Installers, AllGalleries.Install];
#endif
        ShowsGizmos = arguments.Has("--gizmos", "mark the cells on which pieces can stand");
        OnlyFirstFrame = arguments.Has("--only-first-frame", "print the time until the first frame in ms, and exit");
        OnlyFirstScene = arguments.Has("--only-first-scene", "print the time until the first scene in ms, and exit");
        RunsFirstBoardBenchmark = arguments.Has("--only-first-walk", "print the longest frame time on the way to the first board in ms, and exit");
        WantsHelp = arguments.Has("--help", "list the options, and exit");
    }

    public Product Product { get; }

    /// <summary>Folder for saves and settings.</summary>
    public string DataFolder { get; }

    /// <summary>Folder for caches that make the next start faster.</summary>
    public string? CacheFolder { get; }

    /// <summary>The scene to start with. Developers can choose another one.</summary>
    public string Scene { get; }

    /// <summary>File with the service addresses, for tests. Null for the one in the program folder, if any.</summary>
    public string? Services { get; }

    /// <summary>Installers of the product. For testers and developers of an unpublished build they include the galleries.</summary>
    public IReadOnlyList<Action<Game>> Installers { get; }

    public RendererOption Renderer { get; }

    /// <summary>Whether to mark the cells on which pieces can stand, for level designers.</summary>
    public bool ShowsGizmos { get; }

    /// <summary>Whether to print the time until the first frame, and exit.</summary>
    public bool OnlyFirstFrame { get; }

    /// <summary>Whether to print the time until the first scene is drawn, and exit.</summary>
    public bool OnlyFirstScene { get; }

    /// <summary>Whether to run <see cref="FirstBoardBenchmark"/>, and exit.</summary>
    public bool RunsFirstBoardBenchmark { get; }

    /// <summary>Whether to list the options, and exit.</summary>
    public bool WantsHelp { get; }

    /// <summary>Help text with a line for each option.</summary>
    public string Help => "Options:\n" + arguments.Help;

    /// <summary>The first invalid argument, such as a misspelled option. Null if there is none.</summary>
    public string? Unknown => arguments.Unknown;

    /// <summary>Arguments for the game itself, such as the link that opened it.</summary>
    public IReadOnlyList<string> Others => IsTester ? [TesterMode.Argument, .. arguments.Left] : arguments.Left;

    private bool IsTester { get; }

    /// <summary>
    /// Default folder for encryption keys. It is outside all data folders, so that copies of those don't contain the key. Null if the
    /// system has no such folder.
    /// </summary>
    public static string? FindDefaultKeyFolder()
    {
        var home = Environment.GetFolderPath(
            OperatingSystem.IsMacOS()
                ? Environment.SpecialFolder.UserProfile
                : Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return home.Length == 0 ? null : Path.Combine(home, OperatingSystem.IsMacOS() ? "Library/Preferences" : "", "Pawnhollow");
    }

    /// <summary>
    /// Default data folder of the user, or a folder next to the program if the system has none. It may not be writable, as for guest
    /// accounts; the game runs anyway.
    /// </summary>
    private static string GetDefaultDataFolder(string name)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(home.Length > 0 ? home : AppContext.BaseDirectory, name);
    }

    /// <summary>Default cache folder. Null if the system has none.</summary>
    private static string? GetDefaultCacheFolder()
    {
        if (Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } named) return Path.Combine(named, "Pawnhollow");
        var isWindows = OperatingSystem.IsWindows();
        var home = Environment.GetFolderPath(
            isWindows ? Environment.SpecialFolder.LocalApplicationData : Environment.SpecialFolder.UserProfile);
        var caches = isWindows ? "Temp" : OperatingSystem.IsMacOS() ? "Library/Caches" : ".cache";
        return home.Length == 0 ? null : Path.Combine(home, caches, "Pawnhollow");
    }
}
