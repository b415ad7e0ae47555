using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Tells something to the grown-up who starts the program, while there is no game yet.</summary>
internal static unsafe class StartupMessage
{
    private const int LongestLine = 76;

    /// <summary>What the grown-up has asked for. Windows gives a program with a window nothing to write on, unless its words go into a file.</summary>
    public static void ShowInfo(string text)
    {
        Console.WriteLine(text);
        if (Console.OpenStandardOutput() == Stream.Null) Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, text);
    }

    /// <summary>What is wrong. After a double click nobody would see what is written.</summary>
    public static void ShowError(string text)
    {
        Console.Error.WriteLine(text);
        if (Console.IsErrorRedirected) Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, text);
    }

    /// <summary>Opens a box of the system, and waits until it has been read.</summary>
    public static void Open(SDL_MessageBoxFlags kind, string title, string text, SDL_Window* before = null) =>
        SDL3.SDL_ShowSimpleMessageBox(kind, title, string.Join('\n', text.Split('\n').SelectMany(Break)), before);

    private static void Open(SDL_MessageBoxFlags kind, string text) => Open(kind, "Pawnhollow", text);

    /// <summary>The plainest boxes of Linux break no lines, and end at the first character that their letters lack.</summary>
    private static IEnumerable<string> Break(string line)
    {
        var part = "";
        foreach (var word in line.Replace('’', '\'').Replace('\u202f', '\u00a0').Split(' '))
        {
            if (part.Length > 0 && part.Length + word.Length >= LongestLine)
            {
                yield return part;
                part = "";
            }
            part += part.Length > 0 ? " " + word : word;
        }
        yield return part;
    }
}
