using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// What the launchpad wears: the colours, the moving background and the music of the season. Whatever is null is as always. A season can
/// come while the launchpad is seen, so ask again when it has changed.
/// </summary>
public sealed class LaunchpadLook(SeasonalityManager seasons, RemoteFileService files, Catalogue content, RoutineScope routineScope, Log log) : IDisposable
{
    private readonly List<SeasonAnimation> owned = [];
    private LaunchpadSeason? season;

    /// <summary>Whether all of the season is here, or on its way, or no good.</summary>
    private bool isWhole;

    public event Action? Changed;

    /// <summary>By which the services know the season. A name alone brings no moon into a summer sky.</summary>
    public string? Season => season is { IsEmpty: false } ? season.ID : null;

    public SKColor? SkyTop => LaunchpadSeason.ReadColour(season?.SkyLayerTopColor);

    public SKColor? SkyBottom => LaunchpadSeason.ReadColour(season?.SkyLayerBottomColor);

    public SKColor? Sea => LaunchpadSeason.ReadColour(season?.SeaLayerColor);

    public SeasonAnimation? Animation { get; private set; }

    /// <summary>The name of a sound in the catalogue, to be played over and over.</summary>
    public string? Music { get; private set; }

    /// <summary>Looks again, for a family that comes to the islands: there may be another season by now, or a network.</summary>
    public void Refresh() => _ = routineScope.Run(() => LoadLaunchpadAssets());

    /// <summary>Gets all of it ready. It never fails: what does not come is as always.</summary>
    /// <param name="skipCache">Whether its files are fetched anew.</param>
    public async Task LoadLaunchpadAssets(bool skipCache = false)
    {
        var now = await seasons.FetchSeason<LaunchpadSeason>(SeasonalityManager.Launchpad);
        if (now == season && isWhole && !skipCache) return;
        isWhole = true;
        if (now != season || skipCache)
        {
            (season, Animation, Music) = (now, null, null);
            Changed.Raise();
        }
        if (season is not null) await All(LoadBackgroundAnimation(season, skipCache), LoadBackgroundAudio(season, skipCache));
    }

    /// <summary>The season goes on without its animation, which has turned out to hold up the game. The next start fetches it anew.</summary>
    public void TakeOffAnimation()
    {
        if (Animation is null || season?.BackGroundAnimation is not { } address) return;
        Animation = null;
        files.Forget(RemoteFileService.NameOf(address));
        log.Warn($"The animation {address} takes too long to draw, and is no longer shown.");
        Changed.Raise();
    }

    public void Dispose()
    {
        foreach (var animation in owned) animation.Dispose();
    }

    private async Task LoadBackgroundAnimation(LaunchpadSeason wanted, bool skipCache)
    {
        if (Animation is not null || wanted.BackGroundAnimation is not { Length: > 0 } address) return;
        var loaded = await files.Load(address, RemoteFileService.NameOf(address), SeasonAnimation.Read, skipCache);
        loaded.Match(animation =>
        {
            owned.Add(animation);
            if (season != wanted) return;
            Animation = animation;
            Changed.Raise();
        }, problem => Miss("animation", problem));
    }

    private async Task LoadBackgroundAudio(LaunchpadSeason wanted, bool skipCache)
    {
        if (Music is not null || wanted.AudioFile is not { Length: > 0 } address) return;
        var loaded = await files.GetAudioFile(address, wanted.AudioFilePath, skipCache);
        loaded.Match(music =>
        {
            if (!content.Has<Sound>(music.Name)) content.Add(music.Name, music);
            if (season != wanted || wanted.IsEmpty) return;
            Music = music.Name;
            Changed.Raise();
        }, problem => Miss("music", problem));
    }

    /// <summary>What no server has brought may come another time. A file that is no good stays so.</summary>
    private void Miss(string what, Exception problem)
    {
        if (problem is WebRequestException) isWhole = false;
        log.Warn($"The season has no {what}: {problem.Message}");
    }
}
