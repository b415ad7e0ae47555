using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Navigation for children: into the game, to its title, and to the islands with all games.</summary>
public sealed class FamilyNavigator(NavigationLock navigationLock, SceneSystem scenes, PlayLauncher play, PrePlaySync sync, LaunchLink link,
    IProfileManager children, LoginStore store, StartReport report, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>
    /// Whether the islands let the family choose: who plays, or a single child another game. Without a choice, they lead straight into the game.
    /// </summary>
    public bool OffersIslands => children.Count > 1 || children.Count > 0 && store.Data.StartCount > settings.StartsBeforeShowingAppsHub;

    /// <summary>Starts the game at once, with the last player.</summary>
    public Task GoToGame() => navigationLock.Go(play.Enter);

    /// <summary>Starts the game with this profile, without another question.</summary>
    public Task Play(string id) => navigationLock.Go(() => play.Enter(id));

    /// <summary>
    /// Starts the game for the child that another game has sent here while this one runs. If its profile is not on this computer, asks the
    /// family to select one, unless there is only one.
    /// </summary>
    public Task FollowReferral()
    {
        if (link.ProfileId is { } id && children.FindInAccount(id) is { } child) return sync.IsPlaying(child) ? Task.CompletedTask : Play(child.Id);
        if (children.Count > 1) return navigationLock.Go(async () => await scenes.LoadScene(nameof(WhoPlays)));
        return children.Any(sync.IsPlaying) ? Task.CompletedTask : GoToGame();
    }

    /// <summary>Loads the title of the game, with the last player.</summary>
    public Task GoToTitle() => navigationLock.Go(async () =>
    {
        report.Begin();
        await play.EnsureActiveProfile();
        await scenes.LoadScene(PrePlaySync.Title);
    });

    /// <summary>
    /// Selects the first screen after a launch. A child that another game has sent plays at once, unless its profile is missing here and
    /// there are several others. Otherwise the islands open, where the family selects a profile; a single profile sees the title instead
    /// during the first launches.
    /// </summary>
    public Task ContinueAfterLaunch()
    {
        if (link.HasReferrer && (children.Count < 2 || link.ProfileId is not { } id || children.FindInAccount(id) is not null)) return GoToGame();
        if (settings.ShowAppsHubAtStart && OffersIslands) return GoToIslands();
        return navigationLock.Go(async () =>
        {
            report.Begin();
            await play.EnsureActiveProfile();
            // Needs no transition, because the title shows the same lawn.
            scenes.LoadSceneAtOnce(PrePlaySync.Title);
        });
    }

    /// <summary>Loads the islands with all games, seen from above, where the family selects who plays.</summary>
    public Task GoToIslands() => navigationLock.Go(async () => await scenes.LoadScene(nameof(IslandsOverview)));

    /// <summary>Loads the list of all games, with this one in the middle.</summary>
    public Task GoToLaunchpad() => navigationLock.Go(async () =>
    {
        analytics.LogEvent("Open Launchpad");
        await scenes.LoadScene(nameof(Launchpad));
    });

    /// <summary>Like <see cref="GoToLaunchpad"/>, but without a transition, because the islands are already on the screen.</summary>
    public Task GoToLaunchpadAtOnce() => navigationLock.Go(async () =>
    {
        scenes.LoadSceneAtOnce(nameof(Launchpad));
        // Keep the lock until the scene has loaded, so that a second tap does nothing.
        await Until(() => !scenes.LoadingQueue.Contains(nameof(Launchpad)));
    });

    /// <summary>Loads the small planet with all games, for a child that leaves the current game.</summary>
    public Task GoToAppsHub() => navigationLock.Go(async () => await scenes.LoadScene(nameof(AppsHub)));
}
