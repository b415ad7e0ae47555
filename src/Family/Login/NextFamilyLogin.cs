using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Lets another family log in after a logout. It starts with an anonymous account, to which its profiles can belong.</summary>
public sealed class NextFamilyLogin(InternetGate internet, FamilyLoginAccessController login, LoginMenu menu, WaitIndicator indicator, Log log)
{
    /// <summary>Returns whether a named account is signed in.</summary>
    public async Task<bool> LogIn()
    {
        if (!await internet.EnsureInternetReachable(mayQuit: true)) return false;
        try
        {
            return await indicator.Run(token => login.CreateStubUser(token)) && await menu.Open();
        }
        catch (LoginAccessException exception)
        {
            log.Info($"Could not create an anonymous account. The next launch tries again: {exception.GetBaseException().Message}");
            return false;
        }
    }
}
