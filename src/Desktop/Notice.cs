using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Tells something to the grown-up who starts the program, while there is no game yet.</summary>
internal static unsafe class Notice
{
    /// <summary>What the grown-up has asked for. Windows gives a program with a window nothing to write on, unless its words go into a file.</summary>
    public static void Answer(string text)
    {
        Console.WriteLine(text);
        if (Console.OpenStandardOutput() == Stream.Null) Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, text);
    }

    /// <summary>What is wrong. After a double click nobody would see what is written.</summary>
    public static void Complain(string text)
    {
        Console.Error.WriteLine(text);
        if (Console.IsErrorRedirected) Open(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, text);
    }

    private static void Open(SDL_MessageBoxFlags kind, string text) => SDL3.SDL_ShowSimpleMessageBox(kind, "Pawnhollow", text, null);
}
