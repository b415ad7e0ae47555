using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Navigation for adults, behind a parental gate: to the profiles and the settings of the family.</summary>
public sealed class ParentsNavigator(NavigationLock navigationLock, Game game, SceneSystem scenes, ParentGate gate, LoginMenu menu,
    FamilyLoginAccessController login, BackendSettings backend, InternetGate internet, ProfileDialogs dialogs, IProfileManager children, Players players,
    ChildrenOnlyHere onlyHere, PlayLauncher play, FamilyNavigator navigator, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>Seconds in which the adult who has opened the list of profiles is still there. After that, a child may hold the computer.</summary>
    private const double MaxAdultTime = 30;

    private DateTimeOffset profilesShownAt;

    /// <summary>Scene from which a parent has opened the settings.</summary>
    private string origin = PrePlaySync.Title;

    /// <summary>Whether an adult has just passed the gate. The next screen then offers more than it does to a child.</summary>
    public bool IsAdult { get; private set; }

    /// <summary>
    /// Shows the profiles and their account. A parent without a named account is first asked whether to sign in, if there is a connection.
    /// </summary>
    public Task GoToParents() => navigationLock.Go(async () =>
    {
        analytics.LogEvent("Reach In-game Parent Gate Screen");
        if (!await gate.AskYearOfBirth()) return;
        if (backend.HasAccounts && !login.HasNamedAccount && internet.IsInternetReachable()) await menu.Open();
        analytics.LogEvent("Reach Profile Screen");
        await ShowChildren();
    });

    /// <summary>
    /// Adds a profile, which then plays at once, unless the publisher wants the family to choose. Asks for an adult first, unless one has just
    /// opened the list of profiles.
    /// </summary>
    public Task AddChild() => navigationLock.Go(async () =>
    {
        // Use the calendar: the game clock stops while the computer sleeps.
        var isAdultThere = (game.Calendar.GetUtcNow() - profilesShownAt).TotalSeconds is >= 0 and < MaxAdultTime;
        if (!isAdultThere && !await gate.AskYearOfBirth()) return;
        if (await dialogs.Add("profile menu", mayBeSkipped: true) is not { } child) return;
        analytics.LogEvent("Create Profile");
        if (!settings.NewProfilesStartPlaying) return;
        analytics.LogEvent("Choose Profile");
        await play.Enter(child.Id);
    });

    /// <summary>Opens the settings for account, profiles and language. No child plays meanwhile.</summary>
    public Task GoToSettings() => navigationLock.Go(async () =>
    {
        if (!await gate.AskYearOfBirth()) return;
        analytics.LogEvent("Open Settings");
        origin = game.Scenes.Active!.Name;
        await scenes.LoadScene(nameof(FamilySettings));
    });

    /// <summary>
    /// Returns to the scene from which the settings were opened, with the profile that plays now. Leads to the title in place of islands that
    /// would start the game at once.
    /// </summary>
    public Task LeaveSettings() => navigationLock.Go(async () =>
    {
        await play.EnsureActiveProfile();
        // The next child may be another one than the last player.
        players.Forget();
        await scenes.LoadScene(origin == nameof(IslandsOverview) && !navigator.OffersIslands ? PrePlaySync.Title : origin);
    });

    /// <summary>
    /// Shows the profiles after a login, or the title if there is only one, which belongs to the account or is unused. Call it only within a navigation
    /// that has the lock.
    /// </summary>
    internal async Task ShowAfterLogin()
    {
        if (children.Count < 2) await play.EnsureActiveProfile();
        if (children.Count > 1 || onlyHere.All.Count > 0) await ShowChildren();
        else await scenes.LoadScene(PrePlaySync.Title);
    }

    /// <summary>Shows the profiles to an adult. Call it only within a navigation that has the lock.</summary>
    internal async Task ShowChildren()
    {
        IsAdult = true;
        try
        {
            await scenes.LoadScene(nameof(WhoPlays));
            profilesShownAt = game.Calendar.GetUtcNow();
        }
        finally
        {
            IsAdult = false;
        }
    }
}
