namespace Pawnhollow.Family;

/// <summary>Signs in an anonymous account if no other is signed in, so that profiles can belong to one.</summary>
public sealed class AnonymousAccount(FamilyLoginAccessController login, SharedKeystore keystore, BackendSettings backend, Log log)
{
    /// <summary>Makes sure that an account is signed in. Throws if there is none and none can be created now.</summary>
    public async Task Ensure(CancellationToken token = default)
    {
        if (!backend.HasAccounts || login.LoggedIn) return;
        // Cancel the login of the launch, which may still wait for a slow server in the background.
        await login.CancelAttempt();
        if (!login.LoggedIn) await SignIn(token);
    }

    /// <summary>Signs in the anonymous account of another game on this computer, or creates one.</summary>
    public async Task SignIn(CancellationToken token = default)
    {
        foreach (var stubUser in (await keystore.GetUsers()).StubUsers)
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
        await login.CreateStubUser(token);
    }
}
