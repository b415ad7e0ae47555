using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Downloads progress from other devices before play begins. Runs behind the cover of every scene load.</summary>
/// <remarks>
/// A profile that starts to play waits for a few seconds at most. If a better save arrives later, the game restarts with it and merges what
/// was found meanwhile. A match, a battle, a film or an open sheet is not interrupted.
/// </remarks>
public sealed class PrePlaySync(CurrentProfile current, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers, ProfileFiles files,
    StoryPositionReader reader, WorldSettings worlds, ProgressReloader reloader, Game game, RoutineScope routineScope,
    PrePlaySyncSettings? settings = null) : ISceneRedirect
{
    /// <summary>Name of the title scene. It belongs to a profile, but does not count as play.</summary>
    public const string Title = "Title";

    /// <summary>Minimum time for applying a better save after the first wait, in seconds: the disk needs time.</summary>
    private const double MinTimeout = 1;

    private readonly double timeout = (settings ?? new PrePlaySyncSettings()).Timeout;
    private Routine? lateFetch;

    /// <summary>Whether the profile is in the story or in a match now.</summary>
    public bool IsPlaying(IProfile child) => game.Scenes.Find(nameof(ProfileContext)) is { } context && context.Services.Get<IProfile>().Equals(child)
        && game.Scenes.Active is { } active && IsPlayScene(active.Name);

    public async Task<string> Redirect(string scene)
    {
        if (!IsPlayScene(scene)) return scene;
        var isPartOfWorld = worlds.Find(scene) is not null;
        var child = current.Profile;
        if (IsPlaying(child) && !(isPartOfWorld && IsBehind(child))) return scene;
        var end = game.Clock.RealTime + timeout;
        if (!IsBehind(child)) await Fetch(child, timeout);
        if (IsBehind(child))
        {
            // The title or the old part of the world still uses the old save, which can't be replaced until they are unloaded.
            await current.Unload();
            await Fetch(child, Math.Max(end - game.Clock.RealTime, MinTimeout));
            // The save may have arrived only during the film.
            if (isPartOfWorld) scene = files.Use(child, file => reader.SceneOf(file.Progress.Status.Save));
        }
        return scene;
    }

    /// <summary>Whether the scene is below <see cref="ProfileContext"/> and not the title.</summary>
    private bool IsPlayScene(string scene) => scene != Title && IsBelowProfileContext(scene);

    private bool IsBelowProfileContext(string scene) =>
        game.Services.Get<ISceneParents>().ParentsOf(scene).Any(parent => parent == nameof(ProfileContext) || IsBelowProfileContext(parent));

    /// <summary>Whether the cloud has a better save that was not applied because the local one was in use.</summary>
    private bool IsBehind(IProfile child) => ProfileStateSynchronizationException.IsCauseOf(synchronizers.GetOrCreate(child).Fault);

    /// <summary>Synchronizes for a limited time. After a failure or a timeout, play begins with the local save.</summary>
    private async Task Fetch(IProfile child, double seconds)
    {
        lateFetch?.Stop();
        using var end = new CancellationTokenSource();
        var work = routineScope.Run(() => TrySynchronize(child, end.Token));
        var isLate = !await Until(() => !work.IsRunning, seconds);
        end.Cancel();
        await work.Completed();
        // The Wi-Fi may only be starting, or the cloud be overloaded because a whole school starts at once.
        if (isLate || reloader.HasTemporaryFault(child)) lateFetch = routineScope.Run(() => FetchLate(child));
    }

    private async Task TrySynchronize(IProfile child, CancellationToken token = default)
    {
        try
        {
            await sync.Synchronize(child, token);
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            game.Log.Info($"Synchronizing {child} failed, so it plays with the local save: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>Asks the cloud again during play. If it has a better save, restarts the game with it.</summary>
    private async Task FetchLate(IProfile child)
    {
        await Until(() => IsPlaying(child) && game.Display.Cover is null);
        await reloader.Run(child, isTimedOut: true);
    }
}
