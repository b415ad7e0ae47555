/*
 * Reads and writes the system's clipboard text through SDL; a null result becomes "".
 */
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>Clipboard of the operating system.</summary>
internal sealed class SystemClipboard : IClipboard
{
    public string Text
    {
        get => SDL3.SDL_GetClipboardText() ?? "";
        set => SDL3.SDL_SetClipboardText(value);
    }
}
