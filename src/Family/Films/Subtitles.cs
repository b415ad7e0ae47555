namespace Pawnhollow.Family;

/// <summary>All words of a film. They are used up as it goes on.</summary>
public sealed class Subtitles(params IEnumerable<SubtitleBlock> blocks)
{
    private readonly Queue<SubtitleBlock> subtitles = new(blocks);

    /// <summary>Reads a file of one of the two usual forms.</summary>
    public static Subtitles Read(string file) =>
        new(file.AsSpan().TrimStart(SubtitleLines.Mark).StartsWith("WEBVTT") ? VTTParser.LoadText(file) : SRTParser.LoadText(file));

    /// <summary>
    /// What is read at a moment: <see cref="SubtitleBlock.Blank"/> between two, null after the last. Ask in every frame; who jumps far ahead
    /// comes past one at a time.
    /// </summary>
    public SubtitleBlock? GetForTime(double time)
    {
        if (subtitles.TryPeek(out var first) && time >= first.To) subtitles.Dequeue();
        if (!subtitles.TryPeek(out first)) return null;
        return time < first.From ? SubtitleBlock.Blank : first;
    }
}
