using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Gives access to the active profile, and switches to another one.</summary>
public sealed class CurrentProfile(SceneSystem scenes, SceneList loaded, IProfileManager children, IProfileSessionManager sessions, DataFolder folder)
{
    /// <summary>Used while no profile is chosen. It is not in the profile list.</summary>
    private readonly IProfile fallback = new Sync.Profile(Sync.Profile.FallbackId, "Auto");

    public IProfile Profile => sessions.Current?.Profile ?? children.Current ?? fallback;

    /// <summary>Whether another profile is being played now and has to leave first.</summary>
    public bool IsOtherPlaying(IProfile child) => sessions.Current is { } session && !session.Profile.Equals(child);

    /// <summary>
    /// Waits until the first scene of play is loaded. If that fails, unloads the profile again: otherwise neither this nor another profile
    /// could start.
    /// </summary>
    /// <param name="load">The load of the first scene of play.</param>
    public async Task Enter(SceneAsyncOperation load)
    {
        try
        {
            await load;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException && loaded.Find(nameof(ProfileContext)) is { } context
            && loaded.Active is { } active && !active.Services.IsSameOrDescendantOf(context.Services))
        {
            await Unload();
            throw;
        }
    }

    /// <summary>Loads a scene for another profile.</summary>
    public SceneAsyncOperation SwitchTo(IProfile child, string scene) => Reopen(scene, () =>
    {
        children.Current = child;
        return Task.CompletedTask;
    });

    /// <summary>
    /// Unloads the active profile with all its scenes, then loads a scene for the profile that is active by then. The progress is on the
    /// disk before anything else happens.
    /// </summary>
    /// <param name="meanwhile">Runs while no profile is loaded; optional.</param>
    public SceneAsyncOperation Reopen(string scene, Func<Task>? meanwhile = null)
    {
        var operation = scenes.LoadScene(scene);
        operation.WhenCovered = async () =>
        {
            await Unload();
            if (meanwhile is not null) await meanwhile();
        };
        return operation;
    }

    /// <summary>Unloads the active profile and all its scenes. Returns when its progress is on the disk, or soon if it can't be written.</summary>
    internal async Task Unload()
    {
        scenes.UnloadScene(nameof(ProfileContext));
        await Work(folder.TryFlush);
    }
}
