using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Navigation for parents: to log in, log out and delete the account.</summary>
public sealed class AccountNavigator(NavigationLock navigationLock, Game game, SceneSystem scenes, ParentGate gate, Screens screens, LoginMenu menu,
    LogoutMenu logout, FamilyLoginAccessController login, ParentsNavigator parents, PublisherPages pages, LaunchLink link, LaunchSettings settings)
{
    /// <summary>Whether a named account is signed in, and this game offers to log out.</summary>
    public bool MayLogOut => settings.LogoutEnabled && login.HasNamedAccount;

    /// <summary>Whether a named account is signed in, and this game offers to delete it. That needs a web page.</summary>
    public bool MayDeleteAccount => settings.DeleteAccountEnabled && login.HasNamedAccount && pages.Addresses.DeleteAccount.Length > 0;

    /// <summary>
    /// Lets a parent sign in to an existing account before a child plays, then shows the profiles. The islands would start the game of a single child
    /// at once, though this computer may be for a sibling.
    /// </summary>
    public Task LogIn() => navigationLock.Go(async () =>
    {
        if (await gate.AskYearOfBirth() && await menu.Open(AuthenticationChoice.Login)) await parents.ShowChildren();
    });

    /// <summary>Logs a parent out by the <see cref="LogoutMenu"/>, then shows the first scene again.</summary>
    /// <param name="isAmongChildren">
    /// Whether the button is on a screen for children. Then an adult is asked for, and another family can log in right afterwards.
    /// </param>
    public Task LogOut(bool isAmongChildren = false) => navigationLock.Go(async () =>
    {
        if (!await IsAdult(isAmongChildren) || !await logout.Open()) return;
        // The child that the link names has left, and the next launch must not sign in its account again.
        link.Clear();
        if (isAmongChildren && await menu.LogInNextFamily()) await parents.ShowAfterLogin();
        else await scenes.LoadScene(nameof(FamilyIntro));
    });

    /// <summary>
    /// Opens the page on which a parent deletes the account, and quits the game. If the account is gone later, its login is refused, and the children stay
    /// here.
    /// </summary>
    /// <param name="isAmongChildren">Whether the button is on a screen for children. Then an adult is asked for.</param>
    public Task DeleteAccount(bool isAmongChildren = false) => navigationLock.Go(async () =>
    {
        if (!await IsAdult(isAmongChildren)) return;
        var question = new Question("Account.DeletionPage") { Title = "Account.Delete", No = "cancel" };
        if (!await screens.Ask(question)) return;
        // Crowns that only the cloud has are lost with the account. If they can't be fetched, the parent decides.
        var warning = new Question("Account.DeletionPage.Incomplete") { Title = "Account.Delete", Yes = "Account.Delete", No = "cancel", IsDestructive = true };
        if (await menu.TryFetchProfiles() is not (false, false) && !await screens.Ask(warning)) return;
        if (await pages.Open(pages.Addresses.DeleteAccount)) game.Quit();
    });

    /// <summary>Asks for an adult, unless one has opened the settings a short time ago.</summary>
    private Task<bool> IsAdult(bool isAmongChildren) => isAmongChildren ? gate.AskYearOfBirth() : gate.Renew();
}
