using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>Line reader for the SubRip and WebVTT parsers: finds lines with a start and end time, and the text below them.</summary>
internal sealed class SubtitleLines(string text)
{
    /// <summary>Byte order mark, which some programs write at the start of a file.</summary>
    public const char Mark = '\uFEFF';

    private readonly string[] lines = text.TrimStart(Mark).Replace("\r\n", "\n").Replace('\r', '\n').Split('\n');
    private int next;

    /// <summary>The line that was read last.</summary>
    public string Current => lines[next - 1];

    public bool Read() => next < lines.Length && ++next > 0;

    /// <summary>Reads up to the next line with two times. Returns null if there is none.</summary>
    /// <param name="mayLackHours">Whether a time may begin with the minutes.</param>
    public (double From, double To)? FindTimes(bool mayLackHours)
    {
        while (Read())
        {
            if (Current.Replace(',', '.').Split("-->", StringSplitOptions.RemoveEmptyEntries) is [var first, var second]
                && Parse(first, mayLackHours) is { } from && Parse(second, mayLackHours) is { } to)
            {
                return (from, to);
            }
        }
        return null;
    }

    /// <summary>Returns the text up to the next empty line or the end of the file, or null if no line is left.</summary>
    public string? ReadText()
    {
        if (next >= lines.Length) return null;
        var start = next;
        while (Read() && Current.Length > 0)
        {
        }
        return string.Join('\n', lines[start..next]).TrimEnd('\n');
    }

    /// <summary>Parses a time to seconds. Ignores the position settings that can follow the end time.</summary>
    private static double? Parse(string part, bool mayLackHours)
    {
        var time = part.Trim().Split(' ', '\t')[0];
        var colons = time.Count(sign => sign == ':');
        if (colons == 1 && mayLackHours) time = "00:" + time;
        return colons > 0 && TimeSpan.TryParse(time, CultureInfo.InvariantCulture, out var span) ? span.TotalSeconds : null;
    }
}
