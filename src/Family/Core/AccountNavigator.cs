using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>The ways of a parent into an account and out of it.</summary>
public sealed class AccountNavigator(WayKeeper ways, Game game, SceneSystem scenes, ParentsGates gates, LoginMenu menu, LogoutMenu logout,
    NextFamily next, ParentsNavigator parents, MakersPages pages, BackendSettings backend)
{
    /// <summary>Lets a parent use an account that there is already.</summary>
    public Task LogIn() => ways.Go(async () =>
    {
        if (await gates.AskYearOfBirth() && await menu.Open()) await parents.Arrive();
    });

    /// <summary>A family leaves this computer.</summary>
    /// <param name="offersOther">Whether another family is asked at once to log in.</param>
    public Task LogOut(bool offersOther = false) => ways.Go(async () =>
    {
        if (!await logout.Open()) return;
        if (offersOther && await next.LogIn()) await parents.Arrive();
        else await scenes.LoadScene(nameof(FamilyIntro));
    });

    /// <summary>That is done on a page, where it is asked again. The game ends meanwhile: nothing of it shall come back to the account.</summary>
    public Task DeleteAccount() => ways.Go(async () =>
    {
        if (await pages.Open(backend.Addresses.Pages.DeleteAccount)) game.Quit();
    });
}
