using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// The one door into play: behind the cover every scene passes it, no matter what asks for the scene. A child who begins to play gets first what
/// it has reached on other devices, and waits for that a few seconds at most. One who plays already is not held up; only when it is known that
/// the cloud has something better, the child takes that over on its way to the next part of the world, where it sees nothing of it.
/// </summary>
public sealed class PlayDoor(CurrentProfile current, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers, ProfileFiles files,
    StoryBookmark bookmark, WorldSettings worlds, Game game, Routines routines, PlayDoorSettings? settings = null) : ISceneGate
{
    /// <summary>The scene from which a child begins to play. It belongs to the child, who does not play in it yet.</summary>
    public const string Title = "Title";

    private readonly double patience = (settings ?? new PlayDoorSettings()).Patience;

    /// <summary>Whether the child is in the story or in a match now.</summary>
    public bool IsPlaying(IProfile child) => game.Scenes.Find(nameof(ProfileContext)) is { } context && context.Services.Get<IProfile>().Equals(child)
        && game.Scenes.Active is { } active && IsPlayedIn(active.Name);

    public async Task<string> Pass(string scene)
    {
        if (!IsPlayedIn(scene)) return scene;
        var isPartOfWorld = worlds.Find(scene) is not null;
        var child = current.Profile;
        if (IsPlaying(child) && !(isPartOfWorld && IsBehind(child))) return scene;
        var end = game.Clock.RealTime + patience;
        if (!IsBehind(child)) await Fetch(child, end);
        if (!IsBehind(child)) return scene;
        // Nothing can be taken over while the title, or the part of the world that it leaves, holds what was before.
        await current.Leave();
        await Fetch(child, end);
        return isPartOfWorld ? files.Use(child, file => bookmark.SceneOf(file.Progress.Status.Save)) : scene;
    }

    /// <summary>Whether the scene hangs under a child, and is not the title.</summary>
    private bool IsPlayedIn(string scene) => scene != Title && game.Services.Find<ISceneParents>() is { } parents && HangsUnderChild(scene);

    private bool HangsUnderChild(string scene) =>
        game.Services.Get<ISceneParents>().ParentsOf(scene).Any(parent => parent == nameof(ProfileContext) || HangsUnderChild(parent));

    /// <summary>Whether the cloud has something better, which could not be taken over only because the child's file was in use.</summary>
    private bool IsBehind(IProfile child) =>
        SynchronizationException.CauseOf<ProfileStateSynchronizationException>(synchronizers.GetOrCreate(child).Fault) is not null;

    /// <summary>Whatever fails, or takes too long, the child plays with what is here.</summary>
    private async Task Fetch(IProfile child, double until)
    {
        using var end = new CancellationTokenSource();
        var work = routines.Run(async () =>
        {
            try
            {
                await sync.Synchronize(child, end.Token);
            }
            catch (Exception exception) when (exception is not RoutineStoppedException)
            {
                game.Log.Info($"{child} plays with what is here: {exception.GetBaseException().Message}");
            }
        });
        await Until(() => !work.IsRunning || game.Clock.RealTime > until);
        end.Cancel();
        await work.EvenIfStopped();
    }
}
