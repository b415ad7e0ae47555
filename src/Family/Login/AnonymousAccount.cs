namespace Pawnhollow.Family;

/// <summary>Signs in an account without a name where no other is, so that there is one to which children can belong.</summary>
public sealed class AnonymousAccount(FamilyLoginAccessController login, SharedKeystore accounts, BackendSettings backend, Log log)
{
    /// <summary>Makes sure that an account is signed in. Fails when there is none and none can be had now.</summary>
    public async Task Ensure(CancellationToken token = default)
    {
        if (!backend.HasAccounts || login.LoggedIn) return;
        // A start may still wait for a slow server behind the game.
        await login.CancelAttempt();
        if (!login.LoggedIn) await SignIn(token);
    }

    /// <summary>Signs in the account without a name that another game here has made, or a new one.</summary>
    public async Task SignIn(CancellationToken token = default)
    {
        foreach (var nameless in (await accounts.GetUsers()).StubUsers)
        {
            try
            {
                await login.Login(nameless);
                return;
            }
            catch (LoginAccessException exception)
            {
                log.Info($"The account {nameless.Uuid} can't be used here: {exception.GetBaseException().Message}");
            }
        }
        await login.CreateStubUser(token);
    }
}
