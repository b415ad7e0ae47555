using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Opens the chess matches for the active profile. A new profile is sent to the title screen instead, where it can choose between story and
/// match.
/// </summary>
public sealed class MatchLauncher(SceneSystem scenes, ProfileFiles files, CurrentProfile current, IAnalytics analytics)
{
    private const string Match = "Versus";

    private bool isRequested;

    public SceneAsyncOperation Enter()
    {
        // Decide only behind the transition cover: the story may have been started on another device, which the sync finds out there.
        var operation = scenes.LoadScene(Match);
        operation.ChooseScene = Choose;
        return operation;
    }

    /// <summary>Returns whether the player wanted a match when the title screen opened, and resets that.</summary>
    public bool ConsumeMatchRequest() => Interlocked.Exchange(ref isRequested, false);

    private string Choose()
    {
        isRequested = files.Use(current.Profile, file => file.Progress.Status.IsFirstLaunch);
        if (isRequested) return PrePlaySync.Title;
        analytics.LogEvent("Click Arena Mode");
        return Match;
    }
}
