using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Lets the child who plays into whole matches, from a screen that lies outside the game. One that has never begun the story comes to the
/// title: there it can choose between the two, and is asked first.
/// </summary>
public sealed class MatchDoor(ProfileStatusManager progress, SceneSystem scenes, IAnalytics analytics)
{
    private const string Match = "Versus";
    private const string Title = "Title";

    public SceneAsyncOperation Enter()
    {
        if (progress.Status.IsFirstLaunch) return scenes.LoadScene(Title);
        analytics.LogEvent("Click Arena Mode");
        return scenes.LoadScene(Match);
    }
}
