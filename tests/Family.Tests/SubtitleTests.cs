using Pawnhollow.Family;

namespace Pawnhollow.Tests;

/// <summary>Subtitle files may be malformed. Everything readable in them is read.</summary>
public sealed class SubtitleTests
{
    private const string Cue = "00:00:01,500 --> 00:00:04,000";

    /// <summary>Name and content of the file, then each expected cue as "from-to words".</summary>
    public static TheoryData<string, string, string[]> Files { get; } = new()
    {
        { "one cue", $"1\n{Cue}\nHello\n", ["1.5-4 Hello"] },
        { "two lines, from Windows", $"1\r\n{Cue}\r\nHello\r\nworld\r\n\r\n", ["1.5-4 Hello\nworld"] },
        { "a mark at the start", $"\uFEFF1\n{Cue}\nHello", ["1.5-4 Hello"] },
        { "no numbers", $"{Cue}\nHello\n\n{Cue}\nworld", [] },
        { "a number, blanks and a chat before the times", $"Film\n 7 \nwhat?\n  {Cue} \nHello", ["1.5-4 Hello"] },
        { "no empty line between two", $"1\n{Cue}\nHello\n2\n{Cue}\nworld", [$"1.5-4 Hello\n2\n{Cue}\nworld"] },
        { "times that are none", "1\n00:99:01,000 --> 00:00:04,000\n1 --> 2\nHello", [] },
        { "times on the last line", $"1\n{Cue}", [] },
        { "no words", $"1\n{Cue}\n\n2\n{Cue}\nHello", ["1.5-4 ", "1.5-4 Hello"] },
        { "an enormous time", $"1\n99999999999:00:00,000 --> 99999999999:00:01,000\nHello\n\n1\n{Cue}\nworld", ["1.5-4 world"] },
        { "nothing", "", [] },
        { "no text at all", "\0\x01\xff-->\0-->", [] },
        { "no hours", "WEBVTT\n\n00:01.000 --> 00:04.000\nHello", ["1-4 Hello"] },
        { "a place behind the times", "WEBVTT - film\n\n1\n00:00:01.000 --> 00:00:04.000 line:0 align:start\nHello", ["1-4 Hello"] },
        { "notes, styles and names", "WEBVTT\n\nNOTE a --> b\n\nSTYLE\n::cue {}\n\nintro\n00:01.000\t-->\t00:04.000\n<i>Hello</i> &amp; more\n",
            ["1-4 <i>Hello</i> &amp; more"] },
        { "old ends of lines", "WEBVTT\r\r00:01.000 --> 00:04.000\rHello\rworld\r\r00:05.000 --> 01:00:06.000\r!", ["1-4 Hello\nworld", "5-3606 !"] },
    };

    [Theory]
    [MemberData(nameof(Files))]
    public void Subtitle_parsers_read_every_valid_cue(string what, string file, string[] expected)
    {
        var cues = file.Contains("WEBVTT", StringComparison.Ordinal) ? VTTParser.LoadText(file) : SRTParser.LoadText(file);
        Assert.True(expected.SequenceEqual(cues.Select(cue => FormattableString.Invariant($"{cue.From}-{cue.To} {cue.Text}"))),
            $"{what}: {string.Join(" | ", cues)}");
    }

    [Fact]
    public void Subtitles_follow_playback_time()
    {
        var subtitles = Subtitles.Read("WEBVTT\n\n00:01.000 --> 00:02.000\na\n\n00:03.000 --> 00:04.000\nb\n\n00:04.000 --> 00:05.000\nc");
        (double Time, string? Words)[] moments = [(0, ""), (1, "a"), (1.99, "a"), (2, ""), (3.5, "b"), (4, "c"), (5, null), (9, null), (1, null)];
        foreach (var (time, words) in moments) Assert.Equal(words, subtitles.GetForTime(time)?.Text);
    }

    /// <summary>After a jump ahead, each call moves on by one cue at most.</summary>
    [Fact]
    public void Subtitles_catch_up_after_jump()
    {
        var subtitles = new Subtitles(new("a", 0, 1), new("b", 1, 2), new("c", 2, 9));
        Assert.Equal(["b", "c", "c"], Enumerable.Range(0, 3).Select(_ => subtitles.GetForTime(5)!.Text));
    }
}
