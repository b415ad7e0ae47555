using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Lets a child begin the story, or go on where it was. Which scene that is turns out only behind the cover: there <see cref="PrePlaySync"/> fetches
/// what the child has reached elsewhere.
/// </summary>
public sealed class StoryLauncher(SceneSystem scenes, ProfileFiles files, CurrentProfile current, StoryPositionReader reader, IAnalytics analytics)
{
    public SceneAsyncOperation Enter()
    {
        analytics.LogEvent("Click Story Mode");
        return Lead(scenes.LoadScene(SceneOf(current.Profile)));
    }

    /// <summary>Lets another child play in place of the one who does.</summary>
    public SceneAsyncOperation ChangeTo(IProfile child) => Lead(current.SwitchTo(child, SceneOf(child)));

    private string SceneOf(IProfile child) => files.Use(child, file => reader.SceneOf(file.Progress.Status));

    private SceneAsyncOperation Lead(SceneAsyncOperation way)
    {
        way.Decide = () => files.Use(current.Profile, file =>
        {
            var scene = reader.SceneOf(file.Progress.Status);
            if (file.Progress.Status.IsFirstLaunch) file.Progress.Change(status => status.IsFirstLaunch = false);
            return scene;
        });
        return way;
    }
}
