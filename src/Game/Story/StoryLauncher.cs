using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Starts or continues the story. The scene is chosen only behind the transition cover, because <see cref="PrePlaySync"/> first fetches
/// progress from other devices.
/// </summary>
public sealed class StoryLauncher(SceneSystem scenes, ProfileFiles files, CurrentProfile current, StoryPositionReader reader,
    IAnalytics analytics)
{
    public SceneAsyncOperation Enter()
    {
        analytics.LogEvent("Click Story Mode");
        return ChooseFilmAfterLoad(scenes.LoadScene(SceneOf(current.Profile)));
    }

    /// <summary>Switches to another profile and continues its story.</summary>
    public SceneAsyncOperation ChangeTo(IProfile child) => ChooseFilmAfterLoad(current.SwitchTo(child, SceneOf(child)));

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
