using Pawnhollow.Localisation;

namespace Pawnhollow.Shell;

/// <summary>Finds films and opens them.</summary>
public sealed class VideoLoader(Game game, Texts texts)
{
    /// <summary>How long after its scene begins somebody reads its words, and how long before its end they are gone.</summary>
    private const double BeforeWords = 0.3;
    private const double AfterWords = 0.1;

    /// <summary>Fails when there is none, or when it can't be shown here.</summary>
    /// <param name="address">Where it is.</param>
    /// <param name="isEmbedded">Whether it ships with the game.</param>
    public Task<VideoPlayer> Load(string address, bool isEmbedded)
    {
        if (isEmbedded && game.Content.Find<PuppetPlay>(address) is { } play)
            return Task.FromResult<VideoPlayer>(new PuppetVideo(address, play) { Subtitles = WordsOf(play) });
        throw new NotSupportedException($"{address} is no film that can be shown here.");
    }

    private Subtitles WordsOf(PuppetPlay play)
    {
        var words = new List<SubtitleBlock>();
        var start = 0.0;
        foreach (var scene in play.Scenes)
        {
            var end = start + scene.Seconds;
            if (scene.Words is { } key) words.Add(new(texts.Get(key), start + BeforeWords, end - AfterWords));
            start = end;
        }
        return new(words);
    }
}
