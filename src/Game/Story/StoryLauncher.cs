using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Starts or continues the story. The scene is chosen only behind the transition cover, because <see cref="PrePlaySync"/> first fetches
/// progress from other devices.
/// </summary>
public sealed class StoryLauncher(SceneSystem scenes, SceneList loaded, ProfileFiles files, CurrentProfile current, StoryPositionReader reader,
    WorldSettings worlds, Screens screens, IAnalytics analytics)
{
    /// <summary>
    /// Whether <see cref="Reload"/> interrupts neither a match nor the opening film nor an open sheet. From there and from the title, the way into
    /// the story loads the save anyway.
    /// </summary>
    public bool CanReload => scenes.LoadingQueue.Count == 0 && screens.Open.Count == 0 && loaded.Active is { } active
        && active.Name != worlds.Opening && active.Name != PrePlaySync.Title && active.Services.Find<MultiplayerController>() is null;

    public SceneAsyncOperation Enter()
    {
        analytics.LogEvent("Click Story Mode");
        return ChooseFilmAfterLoad(scenes.LoadScene(SceneOf(current.Profile)));
    }

    /// <summary>Switches to another profile and continues its story.</summary>
    public SceneAsyncOperation ChangeTo(IProfile child) => ChooseFilmAfterLoad(current.SwitchTo(child, SceneOf(child)));

    /// <summary>
    /// Reloads the current scene with the save on the disk. In the story, that save decides the chapter, because it may come from another device.
    /// </summary>
    public SceneAsyncOperation Reload(IProfile child) =>
        worlds.Find(loaded.Active!.Name) is null ? current.SwitchTo(child, loaded.Active.Name) : ChangeTo(child);

    private string SceneOf(IProfile child) => files.Use(child, file => reader.SceneOf(file.Progress.Status));

    private SceneAsyncOperation ChooseFilmAfterLoad(SceneAsyncOperation operation)
    {
        operation.ChooseScene = () => files.Use(current.Profile, file =>
        {
            var scene = reader.SceneOf(file.Progress.Status);
            if (file.Progress.Status.IsFirstLaunch) file.Progress.Change(status => status.IsFirstLaunch = false);
            return scene;
        });
        return operation;
    }
}
