namespace Pawnhollow.Engine;

/// <summary>What was copied, here or in another program. The window knows that of the system.</summary>
public interface IClipboard
{
    string Text { get; set; }
}
