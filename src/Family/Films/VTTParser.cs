namespace Pawnhollow.Family;

/// <summary>Parses WebVTT files: lines with times, and text. Skips cue names, notes and styles.</summary>
public static class VTTParser
{
    public static List<SubtitleBlock> LoadText(string text)
    {
        var blocks = new List<SubtitleBlock>();
        var lines = new SubtitleLines(text);
        while (lines.FindTimes(mayLackHours: true) is var (from, to))
        {
            if (lines.ReadText() is { } words) blocks.Add(new(words, from, to));
        }
        return blocks;
    }
}
