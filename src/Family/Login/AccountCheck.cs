using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Finds out whether anything can be changed in an account, before a parent writes it all down.</summary>
public sealed class AccountCheck(InternetGate internet, AnonymousAccount account, IProfileService service, WaitIndicator indicator, Screens screens, RoutineScope routineScope)
{
    /// <summary>Who has heard nothing after so many seconds may begin all the same.</summary>
    private const double Timeout = 2;

    /// <summary>Makes an account without a name where there is none. When that does not work, the parent is told.</summary>
    public async Task<bool> CanChange()
    {
        if (!await internet.EnsureInternetReachable()) return false;
        try
        {
            return await indicator.Run(async pendingOperation =>
            {
                await account.Ensure(pendingOperation);
                await Reach(pendingOperation);
            });
        }
        catch (ServiceException exception)
        {
            await screens.Ask(ErrorDialogs.Explain(exception));
            return false;
        }
    }

    private async Task Reach(CancellationToken token)
    {
        ServiceException? failure = null;
        var question = routineScope.Run(Ask);
        await Until(() => !question.IsRunning, Timeout, token);
        if (failure is not null) throw failure;

        async Task Ask()
        {
            try
            {
                await service.GetProfiles(token);
            }
            catch (ServiceException exception) when (ServiceFaults.Of(exception) == ServiceFault.NoConnection)
            {
                failure = exception;
            }
            catch (ServiceException)
            {
                // The service has answered, if only with an error. Perhaps it takes a change all the same.
            }
        }
    }
}
