using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Checks that the account can be changed before a parent fills in a form, so that no input is lost.</summary>
public sealed class AccountCheck(InternetGate internet, AnonymousAccount account, ISyncProfileManager sync, WaitIndicator indicator, Screens screens,
    RoutineScope routineScope)
{
    /// <summary>Time to wait for the service, in seconds. A parent who has seen no error by then may start anyway.</summary>
    private const double Timeout = 2;

    /// <summary>
    /// Creates an anonymous account if none is signed in, and fetches the profiles, so that none is added twice. Returns false if the account can't
    /// be reached, after showing the error, or if the parent stops waiting.
    /// </summary>
    public async Task<bool> CanChange()
    {
        if (!await internet.EnsureInternetReachable()) return false;
        try
        {
            return await indicator.Run(async pendingOperation =>
            {
                await account.Ensure(pendingOperation);
                await FetchProfiles(pendingOperation);
            });
        }
        catch (ServiceException exception)
        {
            await screens.Ask(ErrorDialogs.Explain(exception));
            return false;
        }
    }

    private async Task FetchProfiles(CancellationToken token)
    {
        ServiceException? failure = null;
        var request = routineScope.Run(SendRequest);
        await Until(() => !request.IsRunning, Timeout, token);
        if (failure is not null) throw failure;

        async Task SendRequest()
        {
            try
            {
                await sync.Synchronize(token, (_, _) => true);
            }
            catch (ServiceException exception) when (ServiceFaults.Of(exception) == ServiceFault.NoConnection)
            {
                failure = exception;
            }
            catch (ServiceException)
            {
                // Ignore other errors: there is a connection, so the service may still accept the change.
            }
        }
    }
}
