namespace Pawnhollow.Engine;

/// <summary>Clipboard for a game without a window. It only knows texts copied in that game.</summary>
internal sealed class InMemoryClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
