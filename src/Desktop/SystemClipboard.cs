using Pawnhollow.Engine;
using SDL;

namespace Pawnhollow.Desktop;

/// <summary>What was copied in any program.</summary>
internal sealed class SystemClipboard : IClipboard
{
    public string Text
    {
        get => SDL3.SDL_GetClipboardText() ?? "";
        set => SDL3.SDL_SetClipboardText(value);
    }
}
