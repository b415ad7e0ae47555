using System.Globalization;

namespace Pawnhollow.Family;

/// <summary>What files with subtitles have in common: lines that say from when to when, and below them the words.</summary>
internal sealed class SubtitleLines(string text)
{
    /// <summary>With which some programs begin a file.</summary>
    public const char Mark = '\uFEFF';

    private readonly string[] lines = text.TrimStart(Mark).Replace("\r\n", "\n").Replace('\r', '\n').Split('\n');
    private int next;

    /// <summary>The line that is read now.</summary>
    public string Current => lines[next - 1];

    public bool Read() => next < lines.Length && ++next > 0;

    /// <summary>Reads on to the next line with two times.</summary>
    /// <param name="mayLackHours">Whether a time can begin with its minutes.</param>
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

    /// <summary>All up to the next empty line, or to the end. Null when there is no line at all.</summary>
    public string? TakeWords()
    {
        if (next >= lines.Length) return null;
        var start = next;
        while (Read() && Current.Length > 0)
        {
        }
        return string.Join('\n', lines[start..next]).TrimEnd('\n');
    }

    /// <summary>Behind the end of a cue can stand where it is to be seen.</summary>
    private static double? Parse(string part, bool mayLackHours)
    {
        var time = part.Trim().Split(' ', '\t')[0];
        var colons = time.Count(sign => sign == ':');
        if (colons == 1 && mayLackHours) time = "00:" + time;
        return colons > 0 && TimeSpan.TryParse(time, CultureInfo.InvariantCulture, out var span) ? span.TotalSeconds : null;
    }
}
