namespace Pawnhollow.Engine;

/// <summary>The clipboard. The window provides that of the system.</summary>
public interface IClipboard
{
    string Text { get; set; }
}
