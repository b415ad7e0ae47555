namespace Pawnhollow.Family;

/// <summary>A subtitle with its start and end time in seconds.</summary>
/// <param name="Text">Text with its original line breaks.</param>
/// <param name="From">Start time.</param>
/// <param name="To">End time.</param>
/// <param name="Index">Number in a SubRip file.</param>
public sealed record SubtitleBlock(string Text, double From, double To, int Index = 0)
{
    /// <summary>Stands for a time without a subtitle.</summary>
    public static SubtitleBlock Blank { get; } = new("", 0, 0);

    public double Length => To - From;
}
