namespace Pawnhollow.Family;

/// <summary>Words of a film, and from when to when they are seen, in seconds.</summary>
/// <param name="Text">With the line breaks that it was given.</param>
/// <param name="From">When it comes.</param>
/// <param name="To">When it is gone.</param>
/// <param name="Index">Its number in a SubRip file.</param>
public sealed record SubtitleBlock(string Text, double From, double To, int Index = 0)
{
    /// <summary>Stands for a time in which nothing is said.</summary>
    public static SubtitleBlock Blank { get; } = new("", 0, 0);

    public double Length => To - From;
}
