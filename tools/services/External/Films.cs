/*
 * Leads a player from a film name to its subtitles in four requests. The film address redirects to
 * a master playlist, which names one playlist per language, which in turn names the text track.
 * The film name is only passed along, so the films share the same words. The language is checked
 * only at the text track, where an unknown one gives 404.
 */
namespace Pawnhollow.LocalServices;

/// <summary>Serves the subtitles of the films for parents. As with a streaming service, two HLS playlists lead to them.</summary>
internal sealed class Films : IServiceModule
{
    private static readonly Dictionary<string, string> Words = new()
    {
        ["en"] = "Chess begins with a walk on the beach.",
        ["nb"] = "Sjakk begynner med en tur på stranden.",
        ["fi"] = "Shakki alkaa kävelystä rannalla.",
        ["fr"] = "Les échecs commencent par une promenade sur la plage.",
    };

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("films/{name}", (HttpRequest request, string name) =>
            Results.Redirect($"{request.Scheme}://{request.Host}/films/{name}/streams/all.m3u8"));
        // The addresses repeat the scheme and host of the request, so they stay reachable under
        // whichever host and port the player used.
        routes.MapGet("films/{name}/streams/all.m3u8", (HttpRequest request, string name) => List(Words.Keys.Select(language =>
            "#EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID=\"subs\",NAME=\"" + language + "\",LANGUAGE=\"" + language
            + $"\",URI=\"{request.Scheme}://{request.Host}/films/{name}/streams/{language}/subtitles.m3u8\"")));
        // The relative path climbs from films/x/streams/en to films/x and then enters texttrack.
        // The 7 seconds match the two cues of 3.5 seconds each.
        routes.MapGet("films/{name}/streams/{language}/subtitles.m3u8", (string language) =>
            List(["#EXTINF:7,", $"../../texttrack/{language}.vtt", "#EXT-X-ENDLIST"]));
        routes.MapGet("films/{name}/texttrack/{language}.vtt", (string language) => Words.TryGetValue(language, out var words)
            ? Results.Text($"WEBVTT\n\n00:00.000 --> 00:03.500\n{words}\n\n00:03.500 --> 00:07.000\nPawnhollow\n", "text/vtt")
            : Results.NotFound());
    }

    /// <summary>
    /// Puts the #EXTM3U header first, which a playlist needs to be recognised as one.
    /// </summary>
    private static IResult List(IEnumerable<string> lines) =>
        Results.Text(string.Join('\n', lines.Prepend("#EXTM3U")) + "\n", "application/vnd.apple.mpegurl");
}
