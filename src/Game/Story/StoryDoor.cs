using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Lets the child who plays begin the story, or go on where it was.</summary>
public sealed class StoryDoor(ProfileStatusManager progress, WorldSystem worlds, SceneSystem scenes, ProfileFiles files, CurrentProfile current, IAnalytics analytics,
    StoryDoorSettings? settings = null)
{
    public SceneAsyncOperation Enter()
    {
        analytics.LogEvent("Click Story Mode");
        var isFirst = progress.Status.IsFirstLaunch;
        progress.Change(status => status.IsFirstLaunch = false);
        return isFirst && settings?.Opening is { } opening ? scenes.LoadScene(opening) : worlds.Continue();
    }

    /// <summary>Lets another child go on where that one was.</summary>
    public SceneAsyncOperation PassOn(IProfile child) => current.ChangeTo(child, files.Use(child, file =>
    {
        var (isFirst, save) = (file.Progress.Status.IsFirstLaunch, file.Progress.Status.Save);
        file.Progress.Change(status => status.IsFirstLaunch = false);
        return isFirst && settings?.Opening is { } opening ? opening : worlds.SceneOf(save);
    }));
}
