using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Lets another family log in after one has left this computer. Its children begin in an account without a name.</summary>
public sealed class NextFamilyLogin(InternetGate internet, FamilyLoginAccessController login, LoginMenu menu, WaitIndicator indicator, Log log)
{
    /// <summary>Ends with whether an account with a name is signed in.</summary>
    public async Task<bool> LogIn()
    {
        if (!await internet.EnsureInternetReachable(mayQuit: true)) return false;
        try
        {
            return await indicator.Run(token => login.CreateStubUser(token)) && await menu.Open();
        }
        catch (LoginAccessException exception)
        {
            log.Info($"The next start makes an account: {exception.GetBaseException().Message}");
            return false;
        }
    }
}
