/*
 * Holds the configuration answers that a tester can choose between, as functions that write to a
 * response. The configuration endpoint looks one up in All by the name set in the fault injection,
 * so that name must be a key here. Fixed answers come from the initializer, and the static
 * constructor then adds more for each entry of BadFiles. Text sends a string as it is, while
 * Content serialises an object into the usual envelope.
 */
using System.Text.Json;

namespace Pawnhollow.LocalServices;

/// <summary>
/// Responses of the remote configuration, by the names on the overview page. Only the first two are valid. The others are hostile: they
/// must neither change a game nor block it.
/// </summary>
public static class ConfigurationAnswers
{
    public const string Winter = "winter";
    public const string NothingNew = "nothing new";

    /// <summary>
    /// The hostile answers use the same two keys as the winter answer, so that their bad values
    /// arrive where a game expects good ones.
    /// </summary>
    private const string Season = "mobile.kids.launchpad_seasonality";
    private const string Icons = "mobile.family.app_icons";

    /// <summary>
    /// The constructor gives each of these names an icon entry, so one bad file is offered to all
    /// five games.
    /// </summary>
    private static readonly string[] Games = ["chess", "letterbrook", "tallyburrow", "cogmeadow", "brushcove"];

    /// <summary>
    /// Whatever is added to All counts as hostile unless it is excluded here, so a new valid answer
    /// must be added to this exception. The list is built anew on each access.
    /// </summary>
    public static IReadOnlyList<string> Hostile => [.. All.Keys.Except([Winter, NothingNew])];

    /// <summary>The responses, by name. Each function receives the base address of all files.</summary>
    internal static OrderedDictionary<string, Func<HttpResponse, string, Task>> All { get; } = new()
    {
        [Winter] = Content(files => new()
        {
            [Season] = new
            {
                ID = "winter-lights",
                background_animation = files + "winter-lights.json",
                sky_layer_top_color = "#5f86b0",
                sky_layer_bottom_color = "#f6d3c0",
                sea_layer_color = "#5b9cb4",
                audio_file = files + "winter-lights.mp3",
                app_icon = "",
            },
            [Icons] = new { SplitToolEntry = Icons, folder = files, chess = "icon-chess-winter.png", onlyNewerGamesKnow = new[] { "this" } },
            ["mobile.family.experiment_welcome"] = "b",
        }),
        [NothingNew] = Content(_ => []),
        ["empty"] = Text(""),
        ["null"] = Text("null"),
        ["a list"] = Text("[1, 2, 3]"),
        ["torn"] = Text("{\"Content\": {\"mobile.family.app_icons\": {\"folder\": \"http"),
        ["deep"] = Text(new string('[', 100_000)),
        ["content is a text"] = Text("{\"Content\": \"winter\"}"),
        ["values of other kinds"] = Content(_ => new() { [Season] = 7, [Icons] = new[] { "chess" } }),
        ["parts of other kinds"] = Content(_ => new()
        {
            [Season] = new { background_animation = new[] { 1 }, sky_layer_bottom_color = true, audio_file = new { } },
            [Icons] = new { folder = new { }, chess = 3 },
        }),
        ["ten thousand experiments"] = Content(_ => Enumerable.Range(0, 10_000).ToDictionary(at => $"experiment {at}", object (_) => "b")),
        ["a long experiment"] = Content(_ => new() { ["experiment"] = new string('b', 200_000) }),
        ["a season that is only a name"] = Content(_ => new() { [Season] = new { ID = "winter-lights" } }),
        ["names that lead out"] = Content(files => new()
        {
            [Season] = SeasonWithFile(files + ".."),
            [Icons] = new
            {
                folder = files,
                chess = BadFiles.TraversalPath,
                letterbrook = "..",
                tallyburrow = BadFiles.TraversalPath.Replace('/', '\\'),
                cogmeadow = "/",
            },
        }),
        ["files from elsewhere"] = Content(_ => new()
        {
            [Season] = SeasonWithFile("file:///etc/passwd"),
            [Icons] = new { folder = "http://elsewhere.test/", chess = "icon.png" },
        }),
    };

    /// <summary>
    /// Static initializers run before this body, so All and Games are filled by now. The added
    /// entries follow the fixed ones, since the dictionary keeps its order.
    /// </summary>
    static ConfigurationAnswers()
    {
        foreach (var (name, send) in BadFiles.All)
        {
            // A name without a dot, such as "endless", gives two answers: "endless configuration"
            // sends the bad response in place of the configuration, and "endless files" only
            // points to it. "half.png" gives just "half.png files", because it is bad only as a
            // picture.
            if (BadFiles.IsInvalidForAnyType(name)) All[$"{name} configuration"] = (response, _) => send(response);
            // Here the configuration itself is well formed and the trouble starts with the
            // download. For "half.png", the animation and the music are the full address, while
            // each game gets the bare name, to be combined with the folder entry.
            All[$"{name} files"] = Content(files => new()
            {
                [Season] = SeasonWithFile(files + name),
                [Icons] = Games.Append("folder").ToDictionary(game => game, game => game == "folder" ? files : name),
            });
        }
    }

    /// <summary>A season that uses the same file as animation and as music, whatever its type.</summary>
    private static object SeasonWithFile(string file) => new { background_animation = file, audio_file = file };

    /// <summary>
    /// Skips serialisation, which makes torn or empty JSON possible. The base address is ignored.
    /// </summary>
    private static Func<HttpResponse, string, Task> Text(string text) => (response, _) => response.WriteAsync(text);

    /// <summary>
    /// The content is built per request, because the base address depends on the host that was
    /// asked. An empty dictionary still gives a complete envelope, with Content as an empty object.
    /// </summary>
    private static Func<HttpResponse, string, Task> Content(Func<string, Dictionary<string, object>> tell) => (response, files) =>
        response.WriteAsync(JsonSerializer.Serialize(new { result = new { message = "OK", code = 0 }, Content = tell(files) }));
}
