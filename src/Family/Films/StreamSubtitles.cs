using System.Net.Http;
using System.Text.RegularExpressions;

namespace Pawnhollow.Family;

/// <summary>
/// Finds the subtitles of a streamed film: its link leads to a list of streams, that to a list of texts, and that to the file. Without servers each
/// film has the same two lines, so that one sees where they stand.
/// </summary>
public sealed partial class StreamSubtitles(WebRequests web, BackendSettings backend)
{
    private const string Sample = "00:00.000 --> 00:03.500\nexample subtitle line 1\n\n00:03.500 --> 00:06.500\nexample subtitle line 2\n";

    /// <summary>The words of the film with their times. Fails when no server answers, or when the film does not speak that language.</summary>
    public async Task<string> LoadSubtitles(string link, string language, CancellationToken token = default)
    {
        if (backend.IsOffline) return Sample;
        var (film, _) = await Get(new Uri(link), token, followsRedirects: false);
        var (streams, all) = await Get(film, token);
        var found = all.FirstOrDefault(line => line.StartsWith("#EXT-X-MEDIA:TYPE=SUBTITLES", StringComparison.Ordinal)
            && line.Contains($"LANGUAGE=\"{language}\"", StringComparison.Ordinal)) ?? throw new UnreadableAnswerException($"no subtitle for language:{language}");
        var (texts, parts) = await Get(Below(streams, Address().Match(found).Groups[1].Value), token);
        var file = Array.Find(parts, line => line.Contains("texttrack/", StringComparison.Ordinal))
            ?? throw new UnreadableAnswerException($"{texts} names no file with subtitles.");
        return string.Join('\n', (await Get(Below(texts, file), token)).Lines);
    }

    /// <summary>Only what lies on the web is asked for, whatever a list says.</summary>
    private static Uri Below(Uri list, string path) => Uri.TryCreate(list, path, out var address) && address.Scheme.StartsWith("http", StringComparison.Ordinal)
        ? address
        : throw new UnreadableAnswerException($"{list} leads to \"{path}\", where no subtitles can be.");

    [GeneratedRegex("URI=\"(.*?)\"")]
    private static partial Regex Address();

    /// <summary>Without redirects it brings the address to which the server sends on, if it does.</summary>
    private async Task<(Uri Address, string[] Lines)> Get(Uri address, CancellationToken token, bool followsRedirects = true)
    {
        var answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, address), token: token, followsRedirects: followsRedirects);
        var next = answer.Headers.GetValueOrDefault("Location") is { } location ? Below(address, location) : address;
        return (next, answer.Text.ReplaceLineEndings("\n").Split('\n'));
    }
}
