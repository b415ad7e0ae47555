using System.Runtime.InteropServices;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Shows messages to an adult, in the console or in a message box of the system.</summary>
internal static unsafe partial class StartupMessage
{
    private const int MaxLineLength = 76;
    private const uint ErrorIcon = 0x10;

    /// <summary>
    /// Shows requested information, such as the help. Opens a message box if there is no console, as for windowed programs on Windows.
    /// </summary>
    public static void ShowInfo(string text)
    {
        Console.WriteLine(text);
        if (Console.OpenStandardOutput() == Stream.Null) Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, text);
    }

    /// <summary>
    /// Shows an error. Also opens a message box if the error output is redirected, because nobody sees it after a double click.
    /// </summary>
    public static void ShowError(string text)
    {
        Console.Error.WriteLine(text);
        if (Console.IsErrorRedirected) Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, text);
    }

    /// <summary>
    /// Tells that the program lacks the files of its folder, such as when it is started inside a ZIP file. Uses neither SDL nor the text
    /// files, because they are missing too.
    /// </summary>
    public static void ShowMissingFolder()
    {
        const string text = "The files of the game are missing. Copy or extract its whole folder, and start the game there.";
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows()) _ = OpenOnWindows(0, text, "Pawnhollow", ErrorIcon);
    }

    /// <summary>Opens a message box of the system and waits until the user closes it.</summary>
    public static void Open(SDL_MessageBoxFlags kind, string title, string text, SDL_Window* parent = null) =>
        SDL3.SDL_ShowSimpleMessageBox(kind, title, string.Join('\n', text.Split('\n').SelectMany(Wrap)), parent);

    private static void Open(SDL_MessageBoxFlags kind, string text) => Open(kind, "Pawnhollow", text);

    /// <summary>
    /// Wraps long lines and replaces special characters. Simple message boxes on Linux don't wrap, and cut the text at the first character
    /// missing in their font.
    /// </summary>
    private static IEnumerable<string> Wrap(string line)
    {
        var part = "";
        foreach (var word in line.Replace('’', '\'').Replace('\u202f', '\u00a0').Split(' '))
        {
            if (part.Length > 0 && part.Length + word.Length >= MaxLineLength)
            {
                yield return part;
                part = "";
            }
            part += part.Length > 0 ? " " + word : word;
        }
        yield return part;
    }

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int OpenOnWindows(nint owner, string text, string title, uint kind);
}
