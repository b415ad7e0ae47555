namespace Pawnhollow.Engine;

/// <summary>For a game without a window.</summary>
internal sealed class OwnClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
