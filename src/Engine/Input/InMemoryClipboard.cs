namespace Pawnhollow.Engine;

/// <summary>The clipboard of a game without a window. It knows only what was copied in that game.</summary>
internal sealed class InMemoryClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
