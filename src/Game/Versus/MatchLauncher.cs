using Pawnhollow.Core;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Lets the child who plays into whole matches, from a screen that lies outside the game. One that has never begun the story comes to the
/// title: there it can choose between the two, and is asked first.
/// </summary>
public sealed class MatchLauncher(SceneSystem scenes, ProfileFiles files, CurrentProfile current, IAnalytics analytics)
{
    private const string Match = "Versus";

    private bool isWished;

    public SceneAsyncOperation Enter()
    {
        // It may have begun the story elsewhere, which turns out only behind the cover.
        var way = scenes.LoadScene(Match);
        way.Decide = Choose;
        return way;
    }

    /// <summary>Whether a child has come to the title because it wants to play a match. It says so once.</summary>
    public bool ConsumeMatchRequest()
    {
        var wished = isWished;
        isWished = false;
        return wished;
    }

    private string Choose()
    {
        isWished = files.Use(current.Profile, file => file.Progress.Status.IsFirstLaunch);
        if (isWished) return PrePlaySync.Title;
        analytics.LogEvent("Click Arena Mode");
        return Match;
    }
}
