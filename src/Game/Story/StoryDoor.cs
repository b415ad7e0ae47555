using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>Lets the child who plays begin the story, or go on where it was.</summary>
public sealed class StoryDoor(
    ProfileStatusManager progress, WorldSystem worlds, SceneSystem scenes, StoryDoorSettings? settings = null, IAnalytics? analytics = null)
{
    public SceneAsyncOperation Enter()
    {
        analytics?.LogEvent("Click Story Mode");
        var isFirst = progress.Status.IsFirstLaunch;
        progress.Change(status => status.IsFirstLaunch = false);
        return isFirst && settings?.Opening is { } opening ? scenes.LoadScene(opening) : worlds.Continue();
    }
}
