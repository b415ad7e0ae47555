namespace Pawnhollow.Family;

/// <summary>The subtitles of a film. Each one is removed when its time is over, so an instance serves one playback.</summary>
public sealed class Subtitles(params IEnumerable<SubtitleBlock> blocks)
{
    private readonly Queue<SubtitleBlock> subtitles = new(blocks);

    /// <summary>Parses a WebVTT or SubRip file.</summary>
    public static Subtitles Read(string file) =>
        new(file.AsSpan().TrimStart(SubtitleLines.Mark).StartsWith("WEBVTT") ? VTTParser.LoadText(file) : SRTParser.LoadText(file));

    /// <summary>
    /// Returns the subtitle at a time in seconds: <see cref="SubtitleBlock.Blank"/> between two, null after the last. Call it every frame,
    /// because each call removes at most one subtitle.
    /// </summary>
    public SubtitleBlock? GetForTime(double time)
    {
        if (subtitles.TryPeek(out var first) && time >= first.To) subtitles.Dequeue();
        if (!subtitles.TryPeek(out first)) return null;
        return time < first.From ? SubtitleBlock.Blank : first;
    }
}
