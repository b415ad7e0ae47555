using Pawnhollow.Engine;
using Pawnhollow.Galleries;

namespace Pawnhollow.Desktop;

/// <summary>What stood behind the program's name.</summary>
internal sealed class StartOptions
{
    private readonly ArgumentReader arguments;

    public StartOptions(string[] words)
    {
        arguments = new ArgumentReader(words);
        var isSchool = arguments.Has("--school", "play as on a school's computer: pupils, teachers, classes");
        var isFamily = arguments.Has("--family", "play as one of the maker's family of games: an account for all of them");
        var scene = arguments.Find("--scene", "NAME", "begin in this scene, such as BeachChapter");
        Product = Product.Of(scene ?? "") ?? (isSchool ? Product.School : isFamily ? Product.Family : Product.OfThisProgram);
        DataFolder = arguments.Find("--data", "FOLDER", "keep there what the children reach") ?? UsualFolder(Product.Folder);
        CacheFolder = arguments.Find("--cache", "FOLDER", "keep there what only makes the next start quicker") ?? UsualCache();
        Services = arguments.Find("--services", "FILE", "the addresses of the services, if not in services.json beside the program");
        if (arguments.Has("--draw-on-card", "draw with the graphics card, whatever it is")) Painter = RendererOption.Gpu;
        if (arguments.Has("--draw-on-processor", "draw without the graphics card")) Painter = RendererOption.Software;
        IsTester = arguments.Has(TesterMode.Argument, "add the drawer of those who test, at the left edge");
        Scene = scene ?? Product.FirstScene;
        Parts = IsTester || scene is not null ? [.. Product.Parts, AllGalleries.Install] : Product.Parts;
        if (IsTester) Parts = [.. Parts, TesterMode.Install];
        ShowsGizmos = arguments.Has("--gizmos", "show on the boards where pieces can stand");
        OnlyFirstFrame = arguments.Has("--only-first-frame", "tell after how many milliseconds the window is there, and end");
        OnlyFirstScene = arguments.Has("--only-first-scene", "the same for the first scene");
        OnlyFirstWalk = arguments.Has("--only-first-walk", "tell how long a picture stands still on the way to the first board, and end");
        WantsHelp = arguments.Has("--help", "list all this, and end");
    }

    /// <summary>The game alone, in schools or in a family.</summary>
    public Product Product { get; }

    /// <summary>Where saves and settings lie.</summary>
    public string DataFolder { get; }

    /// <summary>Where things lie that only make the next start quicker.</summary>
    public string? CacheFolder { get; }

    /// <summary>The scene to begin in, for those who work on one.</summary>
    public string Scene { get; }

    /// <summary>The file with the addresses of the services, for those who try them. Null for the one beside the program, if any.</summary>
    public string? Services { get; }

    /// <summary>What the game has beside its content; for those who make it, also its galleries.</summary>
    public IReadOnlyList<Action<Game>> Parts { get; }

    public RendererOption Painter { get; }

    /// <summary>Draw over the boards where pieces can stand, for those who make them.</summary>
    public bool ShowsGizmos { get; }

    /// <summary>Print after how many milliseconds something was seen, and end.</summary>
    public bool OnlyFirstFrame { get; }

    /// <summary>The same for the first scene, with all that is seen in it.</summary>
    public bool OnlyFirstScene { get; }

    /// <summary>Go from the title into the first board, print for how many milliseconds the picture stood still at most, and end.</summary>
    public bool OnlyFirstWalk { get; }

    /// <summary>List the options, and end.</summary>
    public bool WantsHelp { get; }

    /// <summary>All options, a line for each.</summary>
    public string Help => "Pawnhollow can be started with:\n" + arguments.Help;

    /// <summary>What the game doesn't know, such as an option with a slip of the pen in it. Null when it knows all.</summary>
    public string? Unknown => arguments.Unknown;

    /// <summary>What the game itself may want to know, such as the link that opened it.</summary>
    public IReadOnlyList<string> Others => IsTester ? [TesterMode.Argument, .. arguments.Left] : arguments.Left;

    private bool IsTester { get; }

    /// <summary>Outside all data folders, so that who copies one has no key to it. Null when the system names no place for such things.</summary>
    public static string? UsualKeys()
    {
        var home = Environment.GetFolderPath(
            OperatingSystem.IsMacOS() ? Environment.SpecialFolder.UserProfile : Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return home.Length == 0 ? null : Path.Combine(home, OperatingSystem.IsMacOS() ? "Library/Preferences" : "", "Pawnhollow");
    }

    /// <summary>
    /// Where this system keeps what belongs to a program and a user. A guest may have no such place, or not be allowed to write there: the
    /// game plays all the same.
    /// </summary>
    private static string UsualFolder(string name)
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        return Path.Combine(home.Length > 0 ? home : AppContext.BaseDirectory, name);
    }

    /// <summary>Null when the system names no place for such things.</summary>
    private static string? UsualCache()
    {
        if (Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } named) return Path.Combine(named, "Pawnhollow");
        var isWindows = OperatingSystem.IsWindows();
        var home = Environment.GetFolderPath(
            isWindows ? Environment.SpecialFolder.LocalApplicationData : Environment.SpecialFolder.UserProfile);
        var caches = isWindows ? "Temp" : OperatingSystem.IsMacOS() ? "Library/Caches" : ".cache";
        return home.Length == 0 ? null : Path.Combine(home, caches, "Pawnhollow");
    }
}
