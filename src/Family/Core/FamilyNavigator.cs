using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>The ways of children: into the game, to its title, and to the islands of all games.</summary>
public sealed class FamilyNavigator(NavigationLock ways, SceneSystem scenes, PlayLauncher play, PrePlaySync sync, LaunchLink link, IProfileManager children,
    LoginStore store, StartReport report, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>Lets the child who played last play, at once.</summary>
    public Task GoToGame() => ways.Go(play.Enter);

    /// <summary>Lets a child play, without another question.</summary>
    public Task Play(string id) => ways.Go(() => play.Enter(id));

    /// <summary>
    /// Lets the child play whom another game sends into this one while it runs. When it is not here, the family is asked who plays; an only child
    /// is not.
    /// </summary>
    public Task FollowReferral()
    {
        if (link.ProfileId is { } id && children.Get(id) is { } child) return sync.IsPlaying(child) ? Task.CompletedTask : Play(id);
        if (children.Count > 1) return ways.Go(async () => await scenes.LoadScene(nameof(WhoPlays)));
        return children.Any(sync.IsPlaying) ? Task.CompletedTask : GoToGame();
    }

    /// <summary>The title of the game, with the child who played last.</summary>
    public Task GoToTitle() => ways.Go(async () =>
    {
        report.Begin();
        await play.FindWhoPlays();
        await scenes.LoadScene(PrePlaySync.Title);
    });

    /// <summary>
    /// Leads on after a start. A child who comes from another game plays at once. Several children are asked who plays, also when that game names
    /// a child who is not known here. A single child is not asked, and sees the islands only after ten starts.
    /// </summary>
    public Task ContinueAfterLaunch()
    {
        if (link.HasReferrer && (children.Count < 2 || link.ProfileId is not { } id || children.Get(id) is not null)) return GoToGame();
        if (settings.ShowAppsHubAtStart && (children.Count > 1 || store.Data.StartCount > settings.StartsBeforeShowingAppsHub)) return GoToIslands();
        return ways.Go(async () =>
        {
            report.Begin();
            await play.FindWhoPlays();
            // It shows the same lawn.
            scenes.LoadSceneAtOnce(PrePlaySync.Title);
        });
    }

    /// <summary>The islands of all games from above, where one touches who plays.</summary>
    public Task GoToIslands() => ways.Go(async () => await scenes.LoadScene(nameof(IslandsOverview)));

    /// <summary>All games of the family, with this one in the middle.</summary>
    public Task GoToLaunchpad() => ways.Go(async () =>
    {
        analytics.LogEvent("Open Launchpad");
        await scenes.LoadScene(nameof(Launchpad));
    });

    /// <summary>The same for who sees the islands already.</summary>
    public Task GoToLaunchpadAtOnce() => ways.Go(async () =>
    {
        scenes.LoadSceneAtOnce(nameof(Launchpad));
        // A second tap would find it on its way.
        await Until(() => !scenes.LoadingQueue.Contains(nameof(Launchpad)));
    });

    /// <summary>All games of the family on a small planet, for who comes out of this one.</summary>
    public Task GoToAppsHub() => ways.Go(async () => await scenes.LoadScene(nameof(AppsHub)));
}
