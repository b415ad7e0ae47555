using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Lets another family log in after a logout. First creates an anonymous account, so that profiles can be stored even without a login.
/// </summary>
public sealed class NextFamilyLogin(InternetGate internet, FamilyLoginAccessController login, LoginMenu menu, WaitIndicator indicator, Log log)
{
    /// <summary>Opens the login. Returns whether a named account is signed in afterwards.</summary>
    public async Task<bool> LogIn()
    {
        if (!await internet.EnsureInternetReachable(mayQuit: true)) return false;
        try
        {
            return await indicator.Run(token => login.CreateStubUser(token)) && await menu.Open(isAfterLogout: true);
        }
        catch (LoginAccessException exception)
        {
            log.Info($"Could not create an anonymous account. The next launch tries again: {exception.GetBaseException().Message}");
            return false;
        }
    }
}
