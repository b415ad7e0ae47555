using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>The ways of a parent into an account and out of it.</summary>
public sealed class AccountNavigator(NavigationLock ways, Game game, SceneSystem scenes, ParentGate gate, LoginMenu menu, LogoutMenu logout,
    NextFamilyLogin next, ParentsNavigator parents, PublisherPages pages, LaunchSettings settings)
{
    /// <summary>Whether an account is signed in, and this game lets a parent log out.</summary>
    public bool MayLogOut => settings.LogoutEnabled && menu.HasAccount;

    /// <summary>Whether an account is signed in, and this game leads a parent to where it can be deleted.</summary>
    public bool MayDeleteAccount => settings.DeleteAccountEnabled && menu.HasAccount;

    /// <summary>Lets a parent use an account that there is already, before anybody plays. Then the children choose who does.</summary>
    public Task LogIn() => ways.Go(async () =>
    {
        if (await gate.AskYearOfBirth() && await menu.Open(AuthenticationChoice.Login)) await scenes.LoadScene(nameof(IslandsOverview));
    });

    /// <summary>Lets a family leave this computer with its children.</summary>
    /// <param name="offersOther">Whether another family is asked at once to log in.</param>
    public Task LogOut(bool offersOther = false) => ways.Go(async () =>
    {
        if (!await logout.Open()) return;
        if (offersOther && await next.LogIn()) await parents.ShowAfterLogin();
        else await scenes.LoadScene(nameof(FamilyIntro));
    });

    /// <summary>
    /// Opens the page on which a parent deletes the account. The game ends then, so that nothing of it comes back to the account.
    /// </summary>
    public Task DeleteAccount() => ways.Go(async () =>
    {
        if (await pages.Open(pages.Addresses.DeleteAccount)) game.Quit();
    });
}
