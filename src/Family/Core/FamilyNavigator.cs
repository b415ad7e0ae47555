using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Navigation for children: into the game, to its title, and to the islands with all games.</summary>
public sealed class FamilyNavigator(NavigationLock navigationLock, SceneSystem scenes, PlayLauncher play, PrePlaySync sync, ProfileFiles files,
    LaunchLink link, IProfileManager children, LoginStore store, StartReport report, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>
    /// Whether the islands let the family choose: who plays, or a single child another game. Without a choice, they lead straight into the game.
    /// </summary>
    public bool OffersIslands => children.Count > 1 || children.Count > 0 && store.Data.StartCount > settings.StartsBeforeShowingAppsHub;

    /// <summary>Whether the link names a child whose profile is not on this computer.</summary>
    private bool IsLinkedProfileMissing => link.ProfileId is not null && link.FindProfile(children) is null;

    /// <summary>Starts the game at once, with the last player.</summary>
    public Task GoToGame() => navigationLock.Go(play.Enter);

    /// <summary>
    /// Starts the game with this profile, without another question. If it has left the list since the child tapped it, shows the others instead of
    /// starting the game of a sibling.
    /// </summary>
    public Task Play(string id) => children.Get(id) is null && children.Count > 0 ? GoToProfiles() : navigationLock.Go(() => play.Enter(id));

    /// <summary>
    /// Starts the game for the child that another game has sent here while this one runs. If its profile is not on this computer, asks the
    /// family to select one, unless there is only one that the child can use.
    /// </summary>
    public async Task FollowReferral()
    {
        if (link.FindProfile(children) is { } child)
        {
            if (!sync.IsPlaying(child)) await Play(child.Id);
        }
        else if (children.Count > 1 || await IsOnlyProfileOfSibling()) await GoToProfiles();
        else if (!children.Any(sync.IsPlaying)) await GoToGame();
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
    /// the others belong to siblings. Otherwise the islands open, where the family selects a profile; a single profile sees the title instead
    /// during the first launches.
    /// </summary>
    public async Task ContinueAfterLaunch()
    {
        if (link.HasReferrer && await IsOnlyProfileOfSibling()) await GoToProfiles();
        else if (link.HasReferrer && (children.Count < 2 || !IsLinkedProfileMissing)) await GoToGame();
        else if (settings.ShowAppsHubAtStart && OffersIslands) await GoToIslands();
        else await GoToTitleAtOnce();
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

    /// <summary>Like <see cref="GoToTitle"/>, but without a transition, because the launch scene shows the same lawn.</summary>
    private Task GoToTitleAtOnce() => navigationLock.Go(async () =>
    {
        report.Begin();
        await play.EnsureActiveProfile();
        scenes.LoadSceneAtOnce(PrePlaySync.Title);
    });

    /// <summary>Asks which child plays.</summary>
    public Task GoToProfiles() => navigationLock.Go(async () => await scenes.LoadScene(nameof(WhoPlays)));

    /// <summary>
    /// Returns whether the only profile here belongs to a sibling of the child that the link names, because it has been played already. That
    /// child would go on in the save of the sibling.
    /// </summary>
    private async Task<bool> IsOnlyProfileOfSibling()
    {
        if (!IsLinkedProfileMissing || children.Count != 1) return false;
        var only = children.First();
        await files.WaitFor(only);
        return files.HasSave(only);
    }
}
