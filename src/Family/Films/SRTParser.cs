using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>Parses SubRip files: a number, a line with times, and text. Skips unknown lines.</summary>
public static class SRTParser
{
    public static List<SubtitleBlock> LoadText(string text)
    {
        var blocks = new List<SubtitleBlock>();
        var lines = new SubtitleLines(text);
        while (lines.Read())
        {
            if (!int.TryParse(lines.Current, CultureInfo.InvariantCulture, out var index)) continue;
            if (lines.FindTimes(mayLackHours: false) is var (from, to) && lines.ReadText() is { } words) blocks.Add(new(words, from, to, index));
        }
        return blocks;
    }
}
