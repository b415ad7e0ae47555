using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// Seasonal theme of the launchpad: colours, animated background and music. Null means the default. A season can arrive while the launchpad
/// is open, so read the values again on <see cref="Changed"/>.
/// </summary>
public sealed class LaunchpadLook(SeasonalityManager seasons, RemoteFileService files, Catalogue content, RoutineScope routineScope, Log log) : IDisposable
{
    private readonly List<SeasonAnimation> owned = [];
    private LaunchpadSeason? season;

    /// <summary>False if a download has failed and should be tried again.</summary>
    private bool isComplete;

    public event Action? Changed;

    /// <summary>
    /// ID of the season. Null if its theme is incomplete, because with the ID alone the launchpad would show a winter moon in a summer sky.
    /// </summary>
    public string? Season => season is { IsEmpty: false } ? season.ID : null;

    public SKColor? SkyTop => LaunchpadSeason.ReadColour(season?.SkyLayerTopColor);

    public SKColor? SkyBottom => LaunchpadSeason.ReadColour(season?.SkyLayerBottomColor);

    public SKColor? Sea => LaunchpadSeason.ReadColour(season?.SeaLayerColor);

    public SeasonAnimation? Animation { get; private set; }

    /// <summary>Name of the background music in the catalogue, to be played in a loop.</summary>
    public string? Music { get; private set; }

    /// <summary>Tries again to load what is missing when a family opens the launchpad: the network may be back.</summary>
    public void Refresh() => _ = routineScope.Run(() => LoadLaunchpadAssets());

    /// <summary>Loads the season and its files. Never throws: what can't be loaded keeps its default.</summary>
    /// <param name="skipCache">Downloads the files again.</param>
    public async Task LoadLaunchpadAssets(bool skipCache = false)
    {
        var now = await seasons.FetchSeason<LaunchpadSeason>(SeasonalityManager.Launchpad);
        if (now == season && isComplete && !skipCache) return;
        isComplete = true;
        if (now != season || skipCache)
        {
            (season, Animation, Music) = (now, null, null);
            Changed.Raise();
        }
        if (season is not null) await All(LoadBackgroundAnimation(season, skipCache), LoadBackgroundAudio(season, skipCache));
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
        }, problem => HandleFailure("animation", problem));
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
        }, problem => HandleFailure("music", problem));
    }

    /// <summary>Allows another attempt after a network error, but not for an invalid file, which would stay invalid.</summary>
    private void HandleFailure(string what, Exception problem)
    {
        if (problem is WebRequestException) isComplete = false;
        log.Warn($"Could not load the {what} of the season, so the launchpad shows its default: {problem.Message}");
    }
}
