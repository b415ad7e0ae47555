using Pawnhollow.Engine;
using Pawnhollow.Galleries;

namespace Pawnhollow.Desktop;

/// <summary>What stood behind the program's name.</summary>
internal sealed class StartOptions
{
    private readonly List<string> others;

    public StartOptions(string[] arguments)
    {
        // Whoever wrote a link that opens the game may have hung options behind it. They don't count.
        var link = Array.FindIndex(arguments, Links.IsLink);
        others = [.. link < 0 ? arguments : arguments[..(link + 1)]];
        Product = Product.Take(others);
        DataFolder = Take("--data=") is { Length: > 0 } folder ? folder : UsualFolder(Product.Folder);
        CacheFolder = Take("--cache=") is { Length: > 0 } cache ? cache : UsualCache();
        var scene = Take("--scene=");
        Scene = scene ?? Product.FirstScene;
        var isTester = others.Contains("--tester");
        Parts = isTester || scene is not null ? [.. Product.Parts, AllGalleries.Install] : Product.Parts;
        if (isTester) Parts = [.. Parts, Testers.Install];
        Services = Take("--services=");
        if (others.Remove("--draw-on-card")) Painter = DrawnBy.Card;
        if (others.Remove("--draw-on-processor")) Painter = DrawnBy.Processor;
        ShowsGizmos = others.Remove("--gizmos");
        OnlyFirstFrame = others.Remove("--only-first-frame");
        OnlyFirstScene = others.Remove("--only-first-scene");
        OnlyFirstWalk = others.Remove("--only-first-walk");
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

    public DrawnBy Painter { get; }

    /// <summary>Draw over the boards where pieces can stand, for those who make them.</summary>
    public bool ShowsGizmos { get; }

    /// <summary>Print after how many milliseconds something was seen, and end.</summary>
    public bool OnlyFirstFrame { get; }

    /// <summary>The same for the first scene, with all that is seen in it.</summary>
    public bool OnlyFirstScene { get; }

    /// <summary>Go from the title into the first board, print for how many milliseconds the picture stood still at most, and end.</summary>
    public bool OnlyFirstWalk { get; }

    /// <summary>What the game itself may want to know, such as the link that opened it.</summary>
    public IReadOnlyList<string> Others => others;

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

    private string? Take(string start)
    {
        var found = others.FindLast(argument => argument.StartsWith(start, StringComparison.Ordinal));
        others.RemoveAll(argument => argument.StartsWith(start, StringComparison.Ordinal));
        return found?[start.Length..];
    }
}
