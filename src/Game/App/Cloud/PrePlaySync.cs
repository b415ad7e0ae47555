using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// The one door into play: behind the cover every scene passes it, no matter what asks for the scene. A child who begins to play gets first
/// what it has reached on other devices, and waits for that a few seconds at most. If the cloud answers later than that and has something
/// better, the game begins again with it, and nothing is lost that the child has found meanwhile. A child who plays already is not held up:
/// it takes over what is better in the cloud on its way to the next part of the world, where it sees nothing of that.
/// </summary>
public sealed class PrePlaySync(CurrentProfile current, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers, ProfileFiles files,
    StoryPositionReader reader, WorldSettings worlds, Game game, RoutineScope routineScope, PrePlaySyncSettings? settings = null) : ISceneRedirect
{
    /// <summary>The scene from which a child begins to play. It belongs to the child, who does not play in it yet.</summary>
    public const string Title = "Title";

    /// <summary>So long a cloud that was too slow is left alone before it is asked again, in seconds.</summary>
    private const double BetweenTries = 1;

    /// <summary>The same after a request to which nobody has answered.</summary>
    private const double AfterSilence = 10;

    /// <summary>After so many seconds nobody asks on into the silence: a child who has played for so long is not called back.</summary>
    private const double LongestSilence = 120;

    /// <summary>So many seconds the disk may need at least for what is here already.</summary>
    private const double MinTimeout = 1;

    private readonly double timeout = (settings ?? new PrePlaySyncSettings()).Timeout;
    private Routine? late;

    /// <summary>Whether the child is in the story or in a match now.</summary>
    public bool IsPlaying(IProfile child) => game.Scenes.Find(nameof(ProfileContext)) is { } context && context.Services.Get<IProfile>().Equals(child)
        && game.Scenes.Active is { } active && IsPlayedIn(active.Name);

    public async Task<string> Redirect(string scene)
    {
        if (!IsPlayedIn(scene)) return scene;
        var isPartOfWorld = worlds.Find(scene) is not null;
        var child = current.Profile;
        if (IsPlaying(child) && !(isPartOfWorld && IsBehind(child))) return scene;
        var end = game.Clock.RealTime + timeout;
        if (!IsBehind(child)) await Fetch(child, timeout);
        if (IsBehind(child))
        {
            // Nothing can be taken over while the title, or the part of the world that it leaves, holds what was before.
            await current.Unload();
            await Fetch(child, Math.Max(end - game.Clock.RealTime, MinTimeout));
            if (isPartOfWorld) scene = files.Use(child, file => reader.SceneOf(file.Progress.Status.Save));
        }
        return scene;
    }

    /// <summary>Whether the scene hangs under a child, and is not the title.</summary>
    private bool IsPlayedIn(string scene) => scene != Title && game.Services.Find<ISceneParents>() is { } parents && HangsUnderChild(scene);

    private bool HangsUnderChild(string scene) =>
        game.Services.Get<ISceneParents>().ParentsOf(scene).Any(parent => parent == nameof(ProfileContext) || HangsUnderChild(parent));

    /// <summary>Whether the cloud has something better, which could not be taken over only because the child's file was in use.</summary>
    private bool IsBehind(IProfile child) => ProfileStateSynchronizationException.IsCauseOf(synchronizers.GetOrCreate(child).Fault);

    /// <summary>Whatever fails, or takes too long, the child plays with what is here.</summary>
    private async Task Fetch(IProfile child, double seconds)
    {
        late?.Stop();
        using var end = new CancellationTokenSource();
        var work = routineScope.Run(() => Ask(child, end.Token));
        var isLate = !await Until(() => !work.IsRunning, seconds);
        end.Cancel();
        await work.Completed();
        if (isLate) late = routineScope.Run(() => FetchLate(child));
    }

    private async Task Ask(IProfile child, CancellationToken token = default)
    {
        try
        {
            await sync.Synchronize(child, token);
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            game.Log.Info($"{child} plays with what is here: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>
    /// Asks on while the child plays, until the cloud has answered. If it has something better, that is here by then, and the game begins again with it.
    /// </summary>
    private async Task FetchLate(IProfile child)
    {
        await Until(() => IsPlaying(child) && game.Display.Cover is null);
        var (end, isSilent) = (game.Clock.RealTime + LongestSilence, false);
        do
        {
            await RealSeconds(isSilent ? AfterSilence : BetweenTries);
            // Behind a cover it is not clear yet whether the child plays on.
            await Until(() => game.Display.Cover is null && !synchronizers.GetOrCreate(child).IsSynchronizing);
            if (!IsPlaying(child)) return;
            await Ask(child);
            isSilent = ServiceFaults.Of(synchronizers.GetOrCreate(child).Fault) is ServiceFault.NoAnswer or ServiceFault.NoConnection;
        }
        while (isSilent && game.Clock.RealTime < end);
        // From a film or a match the child comes through the door by itself, unless it was on its way when the answer came.
        await Until(() => !IsBehind(child) || (game.Display.Cover is null && (!IsPlaying(child) || worlds.Find(game.Scenes.Active!.Name) is not null)));
        if (IsPlaying(child) && IsBehind(child)) _ = current.SwitchTo(child, game.Scenes.Active!.Name);
    }
}
