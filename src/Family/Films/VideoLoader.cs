using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Loads films: cutscenes and animated WebP files. "film.webp" can have its sound beside it, "film.ogg", and if it ships with the game
/// also subtitles, "film-fi.vtt" or "film-fi.srt".
/// </summary>
public sealed class VideoLoader(Game game, Texts texts, LocaleManager locales, RemoteFileService files, StreamSubtitles streams)
{
    /// <summary>Seconds from the start of a scene to its subtitle.</summary>
    private const double BeforeWords = 0.3;

    /// <summary>Seconds from the end of a subtitle to the end of its scene.</summary>
    private const double AfterWords = 0.1;

    /// <summary>Language spoken in all external films. Parents who use the game in it get no subtitles.</summary>
    private const string SpokenLanguage = "en";

    private string Language => locales.CurrentLocaleUI.CultureName;

    /// <summary>Loads a film. Throws if it is missing or can't be played, but not if only its sound or subtitles fail.</summary>
    /// <param name="address">Name of a cutscene, path in the assets folder, or address of an external film.</param>
    /// <param name="isEmbedded">Whether the film ships with the game.</param>
    /// <param name="stream">Link to the subtitles of an external film.</param>
    public async Task<VideoPlayer> Load(string address, bool isEmbedded, string stream = "")
    {
        if (isEmbedded && game.Content.Find<Cutscene>(address) is { } cutscene) return new CutsceneVideo(address, cutscene) { Subtitles = WordsOf(cutscene) };
        var decoder = await Read(address, isEmbedded, WebPDecoder.Open);
        return new WebPVideo(address, decoder, await Try(address, "sound", Read(Path.ChangeExtension(address, ".ogg"), isEmbedded, ReadSound)))
        {
            Subtitles = await Try(address, "subtitles", isEmbedded ? FindWords(address) : LoadWords(stream)),
        };
    }

    /// <summary>Creates the sound of a film. Its name begins with "effects", because the folder of a sound determines its volume.</summary>
    private static Sound ReadSound(byte[] file) => new("effects/film", () => new MemoryStream(file));

    private Subtitles WordsOf(Cutscene cutscene)
    {
        var words = new List<SubtitleBlock>();
        var start = 0.0;
        foreach (var shot in cutscene.Shots)
        {
            var end = start + shot.Seconds;
            if (shot.Subtitle is { } key) words.Add(new(texts.Get(key), start + BeforeWords, end - AfterWords));
            start = end;
        }
        return new(words);
    }

    private async Task<T> Read<T>(string address, bool isEmbedded, Func<byte[], T> read)
    {
        if (isEmbedded) return await Work(() => read(File.ReadAllBytes(PathOf(address))));
        // Use the whole path as the file name: each language can have its own folder with the same names in it.
        var found = await files.Load(address, address.Replace('/', '-'), read, isFilm: true);
        return found.Match(file => file, error => throw error);
    }

    private async Task<Subtitles?> FindWords(string film)
    {
        var name = PathOf($"{Path.ChangeExtension(film, null)}-{Language}");
        return Array.Find([$"{name}.vtt", $"{name}.srt"], File.Exists) is { } path ? Subtitles.Read(await Work(() => File.ReadAllText(path))) : null;
    }

    private async Task<Subtitles?> LoadWords(string stream) => stream.Length == 0 || Language == SpokenLanguage
        ? null
        // The subtitles of a stream are always WebVTT, even if the first line does not say so.
        : new Subtitles(VTTParser.LoadText(await streams.LoadSubtitles(stream, Language)));

    private async Task<T?> Try<T>(string film, string what, Task<T> work) where T : class?
    {
        try
        {
            return await work;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            game.Log.Warn($"The film {film} is shown without its {what}: {exception.Message}");
            return null;
        }
    }

    private string PathOf(string name) => Path.Combine(game.Settings.AssetsFolder, name);
}
