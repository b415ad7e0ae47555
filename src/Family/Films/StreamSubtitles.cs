using System.Text.RegularExpressions;

namespace Pawnhollow.Family;

/// <summary>
/// Loads the subtitles of a streamed film (HLS): its link leads to the list of streams, that to a list of subtitle files, and that to
/// the file. Offline, each film gets the same two sample lines, to check the layout.
/// </summary>
public sealed partial class StreamSubtitles(WebRequests web, BackendSettings backend)
{
    private const string Sample = "00:00.000 --> 00:03.500\nexample subtitle line 1\n\n00:03.500 --> 00:06.500\nexample subtitle line 2\n";

    /// <summary>Returns the text of the subtitle file. Throws if the server does not answer or has no subtitles in this language.</summary>
    public async Task<string> LoadSubtitles(string link, string language, CancellationToken token = default)
    {
        if (backend.IsOffline) return Sample;
        var (film, _) = await Get(new Uri(link), token, followsRedirects: false);
        var (streams, all) = await Get(film, token);
        var found = all.FirstOrDefault(line => line.StartsWith("#EXT-X-MEDIA:TYPE=SUBTITLES", StringComparison.Ordinal)
            && line.Contains($"LANGUAGE=\"{language}\"", StringComparison.Ordinal))
                ?? throw new UnreadableAnswerException($"no subtitle for language:{language}");
        var (texts, parts) = await Get(Below(streams, Address().Match(found).Groups[1].Value), token);
        var file = Array.Find(parts, line => line.Contains("texttrack/", StringComparison.Ordinal))
            ?? throw new UnreadableAnswerException($"{texts} names no file with subtitles.");
        return string.Join('\n', (await Get(Below(texts, file), token)).Lines);
    }

    /// <summary>Resolves a path from a list. Allows only HTTP addresses, because the lists come from outside.</summary>
    private static Uri Below(Uri list, string path) => Uri.TryCreate(list, path, out var address) && address.Scheme.StartsWith("http", StringComparison.Ordinal)
        ? address
        : throw new UnreadableAnswerException($"{list} leads to \"{path}\", where no subtitles can be.");

    [GeneratedRegex("URI=\"(.*?)\"")]
    private static partial Regex Address();

    /// <summary>Downloads a text. Without redirects, the returned address is the redirect target, if there is one.</summary>
    private async Task<(Uri Address, string[] Lines)> Get(Uri address, CancellationToken token, bool followsRedirects = true)
    {
        var answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, address), token: token, followsRedirects: followsRedirects);
        var next = answer.Headers.GetValueOrDefault("Location") is { } location ? Below(address, location) : address;
        return (next, answer.Text.ReplaceLineEndings("\n").Split('\n'));
    }
}
