using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Finds films and opens them: those that our puppets play, and animated WebP files. Beside "film.webp" can lie its sound, "film.ogg", and
/// when it ships with the game also its words, "film-fi.vtt" or "film-fi.srt".
/// </summary>
public sealed class VideoLoader(Game game, Texts texts, LocaleManager locales, RemoteFileService files, StreamSubtitles streams)
{
    /// <summary>How long after its scene begins its words are seen, and how long before its end they are gone.</summary>
    private const double BeforeWords = 0.3;
    private const double AfterWords = 0.1;

    /// <summary>The language that is spoken in all films from outside. A parent who understands it gets no subtitles.</summary>
    private const string SpokenLanguage = "en";

    private string Language => locales.CurrentLocaleUI.CultureName;

    /// <summary>Fails when there is none, or when it can't be shown here. Without its sound or its words it is shown all the same.</summary>
    /// <param name="address">Where it is.</param>
    /// <param name="isEmbedded">Whether it ships with the game.</param>
    /// <param name="stream">Leads to the words of one that comes from outside.</param>
    public async Task<VideoPlayer> Load(string address, bool isEmbedded, string stream = "")
    {
        if (isEmbedded && game.Content.Find<Cutscene>(address) is { } cutscene) return new PuppetVideo(address, cutscene) { Subtitles = WordsOf(cutscene) };
        var reel = await Read(address, isEmbedded, PictureReel.Open);
        return new PictureVideo(address, reel, await Try("sound", Read(Path.ChangeExtension(address, ".ogg"), isEmbedded, ReadSound)))
        {
            Subtitles = await Try("words", isEmbedded ? FindWords(address) : LoadWords(stream)),
        };
    }

    /// <summary>Its folder says how loud it is.</summary>
    private static Sound ReadSound(byte[] file) => new("effects/film", () => new MemoryStream(file));

    private Subtitles WordsOf(Cutscene cutscene)
    {
        var words = new List<SubtitleBlock>();
        var start = 0.0;
        foreach (var shot in cutscene.Scenes)
        {
            var end = start + shot.Seconds;
            if (shot.Words is { } key) words.Add(new(texts.Get(key), start + BeforeWords, end - AfterWords));
            start = end;
        }
        return new(words);
    }

    private async Task<T> Read<T>(string address, bool isEmbedded, Func<byte[], T> read)
    {
        if (isEmbedded) return await Work(() => read(File.ReadAllBytes(PathOf(address))));
        // Every language can have a folder of its own, with the same names in it.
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
        : Subtitles.Read(await streams.LoadSubtitles(stream, Language));

    private async Task<T?> Try<T>(string what, Task<T> work) where T : class?
    {
        try
        {
            return await work;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            game.Log.Warn($"A film is shown without its {what}: {exception.Message}");
            return null;
        }
    }

    private string PathOf(string name) => Path.Combine(game.Settings.AssetsFolder, name);
}
