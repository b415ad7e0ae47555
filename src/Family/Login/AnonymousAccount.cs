namespace Pawnhollow.Family;

/// <summary>Signs in an anonymous account, the backup of the children who belong to none.</summary>
public sealed class AnonymousAccount(FamilyLoginAccessController login, LoginStore store, SharedKeystore keystore, Log log)
{
    /// <summary>
    /// Signs in the anonymous account of another game on this computer, or creates one. Always creates one if a parent has declined an account or logged out
    /// here: the old one may still have the children who have just left.
    /// </summary>
    public async Task SignIn(CancellationToken token = default)
    {
        foreach (var stubUser in store.Data.Declined.Count > 0 ? [] : (await keystore.GetUsers()).StubUsers)
        {
            try
            {
                await login.Login(stubUser);
                return;
            }
            catch (LoginAccessException exception)
            {
                log.Info($"Could not sign in to the shared anonymous account {stubUser.Uuid}: {exception.GetBaseException().Message}");
            }
        }
        await login.CreateStubUser(token: token);
    }
}
