/*
 * Answers through a different source on each platform: the registry on Windows, Launch Services on
 * macOS, and text files below Folders elsewhere. IsAppInstalled validates the scheme and then
 * chooses the path, so Folders has no effect on the first two.
 */
using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Pawnhollow.Shelf;

/// <summary>
/// Checks whether another app is installed, by the URL scheme that it handles, such as "pawnhollow" for pawnhollow://play.
/// </summary>
public sealed class InstalledApps
{
    /// <summary>
    /// Must match the LPUTF8Str marshalling of the text in CreateString.
    /// </summary>
    private const uint Utf8 = 0x08000100;

    /// <summary>Folders in which Linux lists the handlers of URL schemes. Replaceable for tests.</summary>
    public IReadOnlyList<string> Folders { get; init; } = [.. DefaultFolders()];

    public bool IsAppInstalled(string scheme)
    {
        // The scheme becomes a registry key name or part of a search text, so a malformed one such
        // as "a/b" ends here.
        if (!Uri.CheckSchemeName(scheme)) return false;
        if (OperatingSystem.IsWindows())
        {
            using var key = Registry.ClassesRoot.OpenSubKey(scheme);
            // File types have keys here too; the presence of this value, even if empty, marks a
            // URL scheme.
            return key?.GetValue("URL Protocol") is not null;
        }
        return OperatingSystem.IsMacOS() ? HasHandler(scheme) : Folders.Any(folder => HandlesScheme(folder, scheme));
    }

    /// <summary>Searches the handler lists for a line like "x-scheme-handler/SCHEME=APP;".</summary>
    private static bool HandlesScheme(string folder, string scheme)
    {
        var start = $"x-scheme-handler/{scheme}=";
        // Missing files are skipped, and reading stops at the first match. A line that ends right
        // after "=" names no app and does not count.
        return new[] { "mimeapps.list", "mimeinfo.cache" }.Select(name => Path.Combine(folder, name)).Where(File.Exists)
            .SelectMany(File.ReadLines)
            .Any(line => line.StartsWith(start, StringComparison.OrdinalIgnoreCase) && line.Length > start.Length);
    }

    private static IEnumerable<string> DefaultFolders()
    {
        // An empty variable counts as unset. With neither set and the home /home/me, the result is
        // /home/me/.config, then the "applications" folders in /home/me/.local/share,
        // /usr/local/share and /usr/share.
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var own = Environment.GetEnvironmentVariable("XDG_DATA_HOME") is { Length: > 0 } named ? named : Path.Combine(home, ".local/share");
        var all = Environment.GetEnvironmentVariable("XDG_DATA_DIRS") is { Length: > 0 } folders ? folders : "/usr/local/share:/usr/share";
        return [Path.Combine(home, ".config"), .. all.Split(':').Prepend(own).Select(folder => Path.Combine(folder, "applications"))];
    }

    private static bool HasHandler(string scheme)
    {
        // Create and Copy functions hand over ownership, so both results must be released here,
        // once each.
        var text = CreateString(0, scheme, Utf8);
        var app = FindHandler(text);
        Release(text);
        // Zero means that no handler is registered, and CFRelease must not be given a null
        // pointer.
        if (app == 0) return false;
        Release(app);
        return true;
    }

    [DllImport("/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation", EntryPoint = "CFStringCreateWithCString")]
    private static extern nint CreateString(nint allocator, [MarshalAs(UnmanagedType.LPUTF8Str)] string text, uint encoding);

    [DllImport("/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation", EntryPoint = "CFRelease")]
    private static extern void Release(nint thing);

    [DllImport("/System/Library/Frameworks/CoreServices.framework/CoreServices", EntryPoint = "LSCopyDefaultHandlerForURLScheme")]
    private static extern nint FindHandler(nint scheme);
}
