using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Starts or continues the story. The scene is chosen only behind the transition cover, because <see cref="PrePlaySync"/> first fetches
/// progress from other devices.
/// </summary>
public sealed class StoryLauncher(SceneSystem scenes, SceneList loaded, ProfileFiles files, CurrentProfile current, StoryPositionReader reader,
    WorldSettings worlds, Screens screens, DataFolder folder, IAnalytics analytics)
{
    /// <summary>
    /// Whether <see cref="Reload"/> can load better progress, and interrupts neither a match nor a battle nor the opening film nor an open sheet. After
    /// a match, the film and the title, the way into the story loads the better progress anyway.
    /// </summary>
    public bool CanReload => scenes.LoadingQueue.Count == 0 && screens.Open.Count == 0 && loaded.Active is { } active
        && active.Name != worlds.Opening && active.Name != PrePlaySync.Title && active.Services.Find<MultiplayerController>() is null
        && !active.All<BattleRuler>().Any(battle => battle.IsBoardInUse) && CanReplaceSave;

    /// <summary>Whether the save and its backup are on the disk. On a full disk, they can't be replaced, so the game would reload again and again.</summary>
    private bool CanReplaceSave => folder.IsFlushed(StorageUtility.GetProfileSavePath(current.Profile.Id))
        && folder.IsFlushed(StorageUtility.GetKeptSavePath(current.Profile.Id));

    public SceneAsyncOperation Enter()
    {
        analytics.LogEvent("Click Story Mode");
        return ChooseFilmAfterLoad(scenes.LoadScene(SceneOf(current.Profile)));
    }

    /// <summary>Switches to another profile and continues its story.</summary>
    public SceneAsyncOperation ChangeTo(IProfile child) => ChooseFilmAfterLoad(current.SwitchTo(child, SceneOf(child)));

    /// <summary>
    /// Reloads the current scene. If there is better progress from another device, <see cref="PrePlaySync"/> loads it first, and continues in
    /// the chapter that was reached there.
    /// </summary>
    public SceneAsyncOperation Reload(IProfile child) => current.SwitchTo(child, loaded.Active!.Name);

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
